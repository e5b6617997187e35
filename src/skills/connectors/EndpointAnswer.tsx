/*
 * Draws what an endpoint returned, either from a call the user made or from a stored example. Both
 * Answer and Example build a StatusLine and hand it to JsonView as the header above the data; a
 * failed call shows the same line in a bordered box with its error. The components keep no state
 * of their own and only draw what they are given.
 */
import type { UseQueryResult } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { dateFormatter, MONTH_AND_DAY } from '@/i18n/dateFormatters';
import { useTranslation } from '@/i18n/translation';
import { parseTs } from '@/lib/timestamps';
import { CODE_FONT } from '@/render/markdown/codeFont';
import type { ConnectorCallResult, ConnectorExample } from '@/skills/records/connectorRecords';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { secondsOf, statusColor, statusText } from './endpointTexts';
import { JsonView } from './JsonView';

/**
 * Also used without a StatusLine, in the connector page's legend, so both color a code alike.
 */
export function StatusDot({ status }: { status: number }) {
  const { colors } = useTheme();
  return <View style={[styles.dot, { backgroundColor: statusColor(status, colors) }]} />;
}

/**
 * A status of 0 stands for a call without a status and is shown as a dash.
 */
export function StatusLine({ status, elapsed }: { status: number; elapsed?: number | null }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Checks the type rather than the truth of the value, so a time of 0 is still shown, while null
  // and undefined add nothing.
  const elapsedText =
    typeof elapsed === 'number' ? ` · ${t('connectors.elapsed', { seconds: secondsOf(elapsed) })}` : '';
  return (
    <View style={styles.status}>
      <StatusDot status={status} />
      <Text style={[styles.code, { color: colors.text }]}>{status || '—'}</Text>
      <Text numberOfLines={1} style={[styles.statusText, { color: colors.textDim }]}>
        {t(statusText(status)) + elapsedText}
      </Text>
    </View>
  );
}

function Label({ text }: { text: string }) {
  const { colors } = useTheme();
  return (
    <Text accessibilityRole="header" aria-level={3} style={[styles.label, { color: colors.text }]}>
      {text}
    </Text>
  );
}

/**
 * `ok` alone chooses the form, whatever the status is. The box for a failure is announced as an
 * alert, and its error text is left out when empty.
 */
export function Answer({ result, title }: { result: ConnectorCallResult; title: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { ok, status, elapsed_ms: elapsed, data, error } = result;
  const statusLine = <StatusLine status={status ?? 0} elapsed={elapsed} />;
  return (
    <View style={styles.answer}>
      <Label text={t('connectors.response')} />
      {ok ? (
        <JsonView value={data ?? ''} header={statusLine} title={title} />
      ) : (
        <View
          accessibilityRole="alert"
          style={[styles.failure, { borderColor: colors.border, backgroundColor: colors.surface }]}
        >
          {statusLine}
          {!!error && (
            <Text selectable style={[styles.error, { color: colors.text }]}>
              {error}
            </Text>
          )}
        </View>
      )}
    </View>
  );
}

export function Example({ query, title }: { query: UseQueryResult<ConnectorExample>; title: string }) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const { data, isFetching } = query;
  // A query that failed or is disabled has no data and isn't fetching, so nothing is drawn and the
  // rest of the row stays usable.
  if (!data) return isFetching && <LateSpinner after={200} />;
  const capturedAt = parseTs(data.captured_at);
  // Stays falsy when the time can't be read or there is no formatter, and the caption without a
  // date is used.
  const date = capturedAt && dateFormatter(i18n.language, MONTH_AND_DAY)?.format(capturedAt);
  return (
    <View style={styles.answer}>
      <Label text={t('connectors.example')} />
      <Text style={[styles.meta, { color: colors.textDim }]}>
        {date ? t('connectors.exampleMeta', { date }) : t('connectors.exampleMetaShort')}
      </Text>
      <JsonView
        value={data.data ?? ''}
        header={<StatusLine status={data.status ?? 0} elapsed={data.elapsed_ms} />}
        title={title}
      />
    </View>
  );
}

/**
 * `flexShrink` on the line and its text lets a long status text be cut to one line instead of
 * pushing past the edge.
 */
const styles = StyleSheet.create({
  dot: { width: 8, height: 8, borderRadius: 4 },
  status: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  code: { fontFamily: CODE_FONT, fontSize: 13, lineHeight: 18, fontWeight: '700' },
  statusText: { flexShrink: 1, fontSize: 13, lineHeight: 18 },
  answer: { gap: space.sm },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  meta: { fontSize: 13, lineHeight: 18 },
  failure: { gap: 6, padding: space.md, borderRadius: radius.md, borderWidth: StyleSheet.hairlineWidth },
  error: { fontFamily: CODE_FONT, fontSize: 12, lineHeight: 18 },
});
