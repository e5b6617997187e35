import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { ExactText } from '@/render/ExactText';
import { AppSwitch } from '@/ui/controls/AppSwitch';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { Spinner } from '@/ui/controls/Spinner';
import { Ionicons } from '@/ui/icons/Ionicons';
import { SettingsGroup, SettingsLabel } from '@/ui/pages/SettingsGroup';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { routineToneColor } from '../routineColors';
import type { Routine, RoutineRun } from '../routineRecords';
import { cadenceText } from '../texts/cadence';
import { routineCardStatus } from '../texts/statusLines';
import { FormChoice, FormRow } from './FormRows';
import { RunHistory } from './RunHistory';

type RoutineDetailProps = {
  routine: Routine;
  /** `name` and `instructions` come from the form and may not be saved yet. */
  name: string;
  instructions: string;
  skipsConfirmations: boolean;
  busy: boolean;
  error: string | null;
  onSkipConfirmations: (skips: boolean) => void;
  onToggle: (active: boolean) => void;
  onEditTime: () => void;
  onRunNow: () => void;
  onOpenResult: (run: RoutineRun) => void;
};

const MAX_LINES = 4;

export function RoutineDetail(props: RoutineDetailProps) {
  const { routine, name, instructions, skipsConfirmations, busy, error, onToggle, onEditTime } = props;
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const prompt = instructions.trim() || routine.prompt;
  // The switch for confirmations is shown only if the routine has skipped them, and stays after being turned
  // off.
  const hasSkipped = useRef(false);
  hasSkipped.current ||= skipsConfirmations;
  return (
    <>
      <SettingsGroup padded style={styles.head}>
        <View style={[styles.disc, { backgroundColor: `${colors.warning}24` }]}>
          <Ionicons name="alarm-outline" size={24} color={colors.warning} />
        </View>
        <Text
          selectable
          numberOfLines={MAX_LINES}
          accessibilityRole="header"
          style={[styles.title, { color: colors.text }]}
        >
          {name.trim() || routine.title}
        </Text>
        <StatusLine routine={routine} />
        {!!prompt && <ExactText style={[styles.prompt, { color: colors.text }]}>{prompt}</ExactText>}
      </SettingsGroup>
      <SettingsGroup>
        <FormRow first label={t('routines.activate')}>
          <AppSwitch
            accessibilityLabel={t('routines.activate')}
            value={routine.status === 'active'}
            disabled={routine.status === 'done'}
            onValueChange={onToggle}
          />
        </FormRow>
        <FormChoice
          label={t('routines.when')}
          value={cadenceText(routine.schedule, t, i18n.language, routine.timezone)}
          icon="chevron-forward"
          onPress={onEditTime}
        />
        {hasSkipped.current && (
          <FormRow label={t('routines.skipConfirmations')} hint={t('routines.skipConfirmationsHint')}>
            <AppSwitch
              accessibilityLabel={t('routines.skipConfirmations')}
              value={skipsConfirmations}
              onValueChange={props.onSkipConfirmations}
            />
          </FormRow>
        )}
      </SettingsGroup>
      <ErrorLine text={error} style={styles.error} />
      <View>
        <SettingsLabel first>{t('routines.taskHistory')}</SettingsLabel>
        <RunHistory
          routine={routine}
          busy={busy}
          onRunNow={props.onRunNow}
          onOpenResult={props.onOpenResult}
        />
      </View>
    </>
  );
}

function StatusLine({ routine }: { routine: Routine }) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const { text, tone } = routineCardStatus(routine, t, i18n.language);
  const color = routineToneColor(tone, colors);
  return (
    <View style={styles.status}>
      {routine.is_running ? (
        <Spinner size={14} color={color} />
      ) : (
        <View style={[styles.dot, { backgroundColor: color }]} />
      )}
      <Text numberOfLines={1} style={[styles.statusText, { color }]}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  head: { gap: 8 },
  disc: { width: 48, height: 48, borderRadius: 24, alignItems: 'center', justifyContent: 'center' },
  title: { fontSize: 20, lineHeight: 26, fontWeight: '700' },
  status: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  statusText: { flexShrink: 1, fontSize: 14, lineHeight: 20 },
  prompt: { marginTop: 4, fontSize: 16, lineHeight: 25 },
  error: { marginBottom: 0, paddingHorizontal: 16 },
});
