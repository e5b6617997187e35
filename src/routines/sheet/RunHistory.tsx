/*
 * Lists the runs of one routine with their status, time and outcome, and polls so that new runs
 * and results appear while the page is open. The query decides what is drawn: feedback until there
 * is data, a note if the list is empty, otherwise one row for each run. A row derives everything
 * from its run record and hands the whole run back through `onOpenResult`; starting a run is also
 * left to the parent.
 */
import { useQuery } from '@tanstack/react-query';
import { useEffect, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { messageToPlainText } from '@/render/plain-text/messageToPlainText';
import { PillButton } from '@/ui/controls/PillButton';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { SettingsGroup, SettingsNote } from '@/ui/pages/SettingsGroup';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ROUTINES_POLL_MS, routineRunsQuery } from '../routineQueries';
import type { Routine, RoutineRun } from '../routineRecords';
import { formatRoutineTime } from '../texts/routineTimes';
import { ranInCloud, runStatus, runStatusText } from '../texts/statusLines';

type RunHistoryProps = {
  routine: Routine;
  busy: boolean;
  onRunNow: () => void;
  onOpenResult: (run: RoutineRun) => void;
};

export function RunHistory({ routine, busy, onRunNow, onOpenResult }: RunHistoryProps) {
  const { t } = useTranslation();
  const runs = useQuery({ ...routineRunsQuery(routine.id), refetchInterval: ROUTINES_POLL_MS });
  // Taken out of the query result because the function stays the same between renders, while the
  // result object changes. With `runs` as a dependency, the effect below would run again after
  // each update.
  const { refetch } = runs;
  // The cached runs may be older than the status at the top of the page.
  // biome-ignore lint/correctness/useExhaustiveDependencies: reloads whenever a run starts or ends.
  useEffect(() => {
    // Joins a request that is already under way instead of cancelling it and starting over. This
    // matters on mount, when the query's own first load and this effect start together.
    void refetch({ cancelRefetch: false });
  }, [refetch, routine.is_running]);

  // Tests the data, not the error: if a later poll fails, the runs loaded before stay on the
  // screen.
  if (!runs.data) {
    return (
      <View style={styles.waiting}>
        <QueryFeedback query={runs} />
      </View>
    );
  }
  // The routine may already be marked as running although no run is listed. Comparing with `true`
  // turns a missing flag into false.
  if (!runs.data.length) {
    return <NoRuns running={routine.is_running === true} busy={busy} onRunNow={onRunNow} />;
  }
  return (
    <>
      <SettingsGroup>
        {runs.data.map((run, index) => (
          <RunRow
            key={run.id}
            run={run}
            zone={routine.timezone}
            first={index === 0}
            onOpenResult={onOpenResult}
          />
        ))}
      </SettingsGroup>
      <SettingsNote>{t('routines.historyHint')}</SettingsNote>
    </>
  );
}

/**
 * While a run is under way, the text says so and the button is left out. Otherwise the button is
 * there, and `busy` merely disables it.
 */
function NoRuns({ running, busy, onRunNow }: { running: boolean; busy: boolean; onRunNow: () => void }) {
  const { t } = useTranslation();
  return (
    <SettingsGroup>
      <EmptyNote text={t(running ? 'routines.running' : 'routines.noHistory')}>
        {!running && (
          <PillButton small label={t('routines.runNowShort')} disabled={busy} onPress={onRunNow} />
        )}
      </EmptyNote>
    </SettingsGroup>
  );
}

/**
 * Statuses without an entry get the fallback icon in `RunRow`; a running one gets a spinner and
 * never reaches this table.
 */
const ICONS: Readonly<Record<string, IconName>> = {
  success: 'checkmark-circle-outline',
  failed: 'alert-circle-outline',
};

/** More characters than fit into the visible lines. */
const MAX_EXCERPT_LENGTH = 1000;

/**
 * The order of the checks matters. The offline text is used only without output, and an error wins
 * over output: with output "Done" and error "Timeout", the result is "Timeout". With neither, the
 * reason is returned, and `RunRow` shows nothing if that is empty. An output of 5000 characters
 * that is also a chat message is cut to 1000 before it is converted, and blank lines are removed
 * so that they don't use up the few visible lines.
 */
function outcomeOf({ reason, output, error, message_id }: RoutineRun, offline: string) {
  if (reason === 'device_offline' && !output) return offline;
  if (error || !output) return error || reason;
  // If the chat has the output as a message, an excerpt is enough here.
  return message_id
    ? messageToPlainText(output.slice(0, MAX_EXCERPT_LENGTH)).replace(/\n\s*\n/g, '\n')
    : messageToPlainText(output);
}

type RunRowProps = {
  run: RoutineRun;
  zone: string | null | undefined;
  first: boolean;
  onOpenResult: (run: RoutineRun) => void;
};

/**
 * A run with a message shows three lines of its outcome and a link to the rest. A finished run
 * without a message has no link, so its text is shown in full. A running one is linked as soon as
 * it has a conversation, even before there is a message.
 */
function RunRow({ run, zone, first, onOpenResult }: RunRowProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const status = runStatus(run);
  const isRunning = status === 'running';
  const color = status === 'failed' ? colors.danger : colors.textDim;
  // Converting the output can be costly, so it is repeated only if the run or the translation
  // function changes, not whenever the row is rendered.
  const outcome = useMemo(() => outcomeOf(run, t('routines.deviceOffline')), [run, t]);
  const dim = { color: colors.textDim };
  return (
    <View style={[styles.run, !first && [styles.separator, { borderTopColor: colors.border }]]}>
      <View style={styles.head}>
        {isRunning ? (
          <Spinner size={18} />
        ) : (
          <Ionicons name={ICONS[status] ?? 'remove-circle-outline'} size={18} color={color} />
        )}
        <Text style={[styles.status, { color: status === 'failed' ? colors.danger : colors.text }]}>
          {runStatusText(status, t)}
        </Text>
        <Text style={[styles.when, dim]}>{formatRoutineTime(run.started_at, i18n.language, zone)}</Text>
      </View>
      {ranInCloud(run) && <Text style={[styles.text, dim]}>{t('routines.cloudFallback')}</Text>}
      {!!outcome && (
        <Text selectable numberOfLines={run.message_id ? 3 : undefined} style={[styles.text, dim]}>
          {outcome}
        </Text>
      )}
      {run.conversation_id && (run.message_id || isRunning) && (
        <Touchable accessibilityRole="link" onPress={() => onOpenResult(run)} style={styles.link}>
          <Text style={[styles.linkLabel, { color: colors.selected }]}>
            {t(isRunning ? 'routines.viewProgress' : 'routines.viewResult')}
          </Text>
          <Ionicons name="chevron-forward" size={16} color={colors.selected} />
        </Touchable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  waiting: { paddingHorizontal: 16, paddingVertical: 12 },
  run: { marginHorizontal: 16, paddingVertical: 12, gap: 4 },
  separator: { borderTopWidth: StyleSheet.hairlineWidth },
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8 },
  status: { flexShrink: 1, fontSize: 16, lineHeight: 22 },
  when: { flexGrow: 1, flexShrink: 1, fontSize: 14, lineHeight: 20, textAlign: 'right' },
  text: { fontSize: 14, lineHeight: 20 },
  link: { alignSelf: 'flex-start', minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  linkLabel: { fontSize: 16, lineHeight: 22 },
});
