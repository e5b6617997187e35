/*
 * Asks which task to teach and passes the text to `onStart`. The text is held by `useKeptText`
 * rather than by this component, and each change is written there. The button and the keyboard's
 * submit key share `start`, whose `attempt` provides the busy state and the error line.
 */
import { StyleSheet, View } from 'react-native';
import { useKeptText } from '@/composer/drafts/useKeptText';
import { useTranslation } from '@/i18n/translation';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PillButton } from '@/ui/controls/PillButton';
import { useAttempt } from '@/ui/controls/useAttempt';
import { formStyles } from '@/ui/forms/formStyles';
import { LineInput } from '@/ui/forms/LineInput';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

/** Begins to record a task in the cloud browser, from which the assistant learns a skill. */
export function TeachGoalForm({ onStart }: { onStart: (goal: string) => Promise<unknown> }) {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const [typed, keepGoal] = useKeptText('teach-goal');
  // Nothing is kept before the first input and after a start, but the input needs a string.
  const goal = typed ?? '';
  const { busy, error, attempt } = useAttempt(() => t('bots.failed'));
  const start = () =>
    void attempt(async () => {
      // The goal is cleared only after this has succeeded. If it rejects, the next step is skipped
      // and the text stays for another try.
      await onStart(goal);
      keepGoal(null);
    });
  return (
    <View style={styles.form}>
      <Text style={font.body}>{t('teachTask.goal')}</Text>
      <LineInput
        autoFocus
        accessibilityLabel={t('teachTask.goal')}
        value={goal}
        onChangeText={keepGoal}
        onSubmitEditing={start}
        maxLength={500}
        style={formStyles(colors).box}
      />
      <ErrorLine text={error} />
      <PillButton primary label={t('teachTask.start')} disabled={busy} onPress={start} style={styles.start} />
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: space.md },
  start: { alignSelf: 'flex-end', minHeight: 44, borderRadius: 22 },
});
