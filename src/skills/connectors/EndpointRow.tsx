/*
 * Shows one endpoint as a row that unfolds into its description, parameter fields, a run button
 * and an answer. EndpointRow holds only the open state; EndpointBody holds the values, the running
 * flag and the result. A run checks the required values, sends the filled ones and stores either
 * the answer or a failure turned into the same shape, so Answer can draw both. While there is no
 * result, the stored example takes its place if the endpoint has one.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { useTranslation } from '@/i18n/translation';
import { readFailure } from '@/lib/failure';
import { keyboard } from '@/platform/screen/keyboard';
import { CODE_FONT } from '@/render/markdown/codeFont';
import type { ConnectorCallResult, ConnectorEndpoint } from '@/skills/records/connectorRecords';
import { connectorExampleQuery } from '@/skills/skillQueries';
import { PillButton } from '@/ui/controls/PillButton';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { Answer, Example } from './EndpointAnswer';
import {
  endpointDescription,
  endpointName,
  endpointTitle,
  filledValues,
  lacksRequiredValue,
  methodLabel,
} from './endpointTexts';
import { ParamField } from './ParamField';
import { useParamValues } from './useParamValues';

function MethodTag({ method }: { method: string }) {
  const { colors } = useTheme();
  const color = method === 'GET' ? colors.selected : method === 'POST' ? colors.success : colors.textDim;
  // Appends an alpha of hex 1F, 31 of 255 or about 12%, to tint the background. This works only
  // while the theme's colors are written as six hex digits.
  return (
    <View style={[styles.tag, { backgroundColor: `${color}1F` }]}>
      <Text style={[styles.tagText, { color }]}>{method}</Text>
    </View>
  );
}

type EndpointRowProps = {
  ownerId: string;
  platformId: string;
  endpoint: ConnectorEndpoint;
  first: boolean;
};

export function EndpointRow({ ownerId, platformId, endpoint, first }: EndpointRowProps) {
  const { i18n } = useTranslation();
  const { colors } = useTheme();
  const [isOpen, setIsOpen] = useState(false);
  // Set at the first press and never cleared. Rows that haven't been opened mount no body, so a
  // long list doesn't set up fields and queries for each endpoint.
  const [wasOpen, setWasOpen] = useState(false);
  const title = endpointTitle(endpoint, i18n.language);
  return (
    <View style={!first && [styles.separator, { borderTopColor: colors.border }]}>
      <Touchable
        accessibilityState={{ expanded: isOpen }}
        onPress={() => {
          setIsOpen(!isOpen);
          setWasOpen(true);
        }}
        style={({ pressed }) => [styles.head, pressed && styles.pressed]}
      >
        <MethodTag method={methodLabel(endpoint)} />
        <View style={styles.texts}>
          <Text numberOfLines={2} style={[styles.title, { color: colors.text }]}>
            {title}
          </Text>
          <Text numberOfLines={1} style={[styles.id, { color: colors.textDim }]}>
            {endpointName(platformId, endpoint)}
          </Text>
        </View>
        <Ionicons name={isOpen ? 'chevron-up' : 'chevron-down'} size={16} color={colors.textDim} />
      </Touchable>
      {/* A collapsed row stays mounted, so that it keeps its values and answer. */}
      {wasOpen && (
        <View style={[styles.body, !isOpen && styles.closed]}>
          <EndpointBody
            ownerId={ownerId}
            platformId={platformId}
            endpoint={endpoint}
            title={title}
            isOpen={isOpen}
          />
        </View>
      )}
    </View>
  );
}

type EndpointBodyProps = Omit<EndpointRowProps, 'first'> & { title: string; isOpen: boolean };

/**
 * Mounted from the first opening on, so `isOpen` tells it whether the row is unfolded now.
 */
function EndpointBody({ ownerId, platformId, endpoint, title, isOpen }: EndpointBodyProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const params = endpoint.params ?? [];
  // The name includes the platform, so endpoints with equal ids on two platforms don't share one
  // name.
  const { values, isChanged, setValue, reset, markUsed } = useParamValues(
    `${platformId} ${endpoint.id}`,
    params,
  );
  const [running, setRunning] = useState(false);
  const [result, setResult] = useState<ConnectorCallResult | null>(null);
  // Requested only while the row is open. Folding it disables the query but keeps an example that
  // has already loaded.
  const example = useQuery({
    ...connectorExampleQuery(ownerId, platformId, endpoint.id),
    enabled: isOpen && endpoint.has_example === true,
  });
  const dim = { color: colors.textDim };
  const description = endpointDescription(endpoint, i18n.language);
  const about = description !== '' && <Text style={[styles.about, dim]}>{description}</Text>;
  // This return must stay below all the hooks, which have to run in the same order in each render.
  if (!endpoint.testable) {
    return (
      <>
        {about}
        <Text style={[styles.about, dim]}>{t('connectors.appActionBody')}</Text>
      </>
    );
  }

  // Never retried automatically, because a call may cost credits.
  async function run() {
    // Repeats the button's condition, so nothing is sent and the old answer stays when a required
    // value is missing.
    if (running || lacksRequiredValue(params, values)) return;
    keyboard.dismiss();
    setRunning(true);
    // Removes the old answer before the call, so it can't be taken for the new one. Until the
    // answer arrives, the example is shown again if there is one.
    setResult(null);
    const sent = filledValues(params, values);
    try {
      const answer = await api.callSocialPlatformEndpoint(platformId, endpoint.id, sent, { ownerId });
      setResult(answer);
      // A call can also fail without throwing, by an answer whose `ok` is false. It is shown like
      // any other, but its values aren't marked as used.
      if (answer.ok) markUsed();
    } catch (failure) {
      const { status, message } = readFailure(failure);
      // A failure with status 429 keeps its message. One without a status, such as a lost
      // connection, becomes status 0 with no error text, so Answer shows just the status line.
      setResult({ ok: false, status: status ?? 0, error: status ? message : '' });
    }
    // Reached after success and failure alike, because the catch block doesn't rethrow. Without it
    // the fields and the button would stay locked.
    setRunning(false);
  }

  // With 3 credits the cost is shown, with 0 the text for a free call, and without a number no
  // text at all.
  const { credits } = endpoint;
  return (
    <>
      {about}
      <Text accessibilityRole="header" aria-level={3} style={[styles.label, { color: colors.text }]}>
        {t('connectors.params')}
      </Text>
      {!params.length && <Text style={[styles.about, dim]}>{t('connectors.noParams')}</Text>}
      {params.map((param) => (
        <ParamField
          key={param.name}
          param={param}
          value={values[param.name] ?? ''}
          editable={!running}
          onChange={(value) => setValue(param.name, value)}
        />
      ))}
      <View style={styles.run}>
        <PillButton
          primary
          small
          label={t('connectors.run')}
          accessibilityLabel={`${t('connectors.run')} ${title}`}
          loading={running}
          disabled={lacksRequiredValue(params, values)}
          onPress={() => void run()}
        />
        {typeof credits === 'number' && (
          <Text style={[styles.cost, dim]}>
            {credits ? t('connectors.runCost', { count: credits }) : t('connectors.runFree')}
          </Text>
        )}
        <View style={styles.gap} />
        {isChanged && !running && (
          <Touchable hitSlop={10} onPress={reset}>
            <Text style={[styles.cost, { color: colors.selected }]}>{t('connectors.resetSamples')}</Text>
          </Touchable>
        )}
      </View>
      {result ? (
        <Answer result={result} title={title} />
      ) : (
        endpoint.has_example && <Example query={example} title={title} />
      )}
    </>
  );
}

/**
 * `closed` hides a folded body without unmounting it. `gap` is an empty, growing item that pushes
 * the reset link to the far end of the run line.
 */
const styles = StyleSheet.create({
  separator: { borderTopWidth: StyleSheet.hairlineWidth },
  head: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 10 },
  pressed: { opacity: 0.6 },
  tag: { minWidth: 48, alignItems: 'center', paddingHorizontal: 6, paddingVertical: 3, borderRadius: 6 },
  tagText: { fontFamily: CODE_FONT, fontSize: 11, lineHeight: 15, fontWeight: '700' },
  texts: { flex: 1, minWidth: 0 },
  title: { fontSize: 16, lineHeight: 22 },
  id: { fontFamily: CODE_FONT, fontSize: 12, lineHeight: 18 },
  body: { gap: space.md, paddingBottom: space.lg },
  closed: { display: 'none' },
  about: { fontSize: 14, lineHeight: 20 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  run: { minHeight: 44, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.md },
  cost: { fontSize: 13, lineHeight: 18 },
  gap: { flex: 1 },
});
