import { useEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { AccountButton } from '@/ui/controls/AccountButton';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { LinkButton } from '@/ui/controls/LinkButton';
import { useAttempt } from '@/ui/controls/useAttempt';
import { formStyles } from '@/ui/forms/formStyles';
import { LineInput } from '@/ui/forms/LineInput';
import { CenteredPage } from '@/ui/pages/CenteredPage';
import type { TextInputHandle } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { fmtShare, shareViewerT } from './texts/shareTexts';
import { shortTitle, unlockErrorText } from './texts/shareWording';

/** If the keyboard opens before the page's animation ends, Android closes it again. */
const PAGE_READY_MS = 320;

/** A longer title would push the password field off the screen. */
const MAX_TITLE_LENGTH = 80;

type SharePasswordCardProps = {
  title: string | null;
  /** Fails if the password is wrong. */
  onSubmit: (password: string) => Promise<unknown>;
  onSignIn?: (() => void) | null;
  autoFocus?: boolean;
};

export function SharePasswordCard({ title, onSubmit, onSignIn, autoFocus = true }: SharePasswordCardProps) {
  const { i18n } = useTranslation();
  const { colors, ui } = useTheme();
  const texts = shareViewerT(i18n.language);
  const [typed, setTyped] = useState('');
  const { busy, error, attempt, clearingError } = useAttempt((failure) => unlockErrorText(texts, failure));
  const field = useRef<TextInputHandle>(null);
  useEffect(() => {
    if (!autoFocus) return;
    const timer = setTimeout(() => field.current?.focus(), PAGE_READY_MS);
    return () => clearTimeout(timer);
  }, [autoFocus]);

  const password = typed.trim();
  const submit = () => {
    if (password) void attempt(() => onSubmit(password));
  };
  return (
    <CenteredPage
      icon="lock-closed-outline"
      title={
        title ? fmtShare(texts.pwTitle, { title: shortTitle(title, MAX_TITLE_LENGTH) }) : texts.pwTitleNoName
      }
      style={[ui.card, styles.card]}
    >
      <LineInput
        ref={field}
        value={typed}
        onChangeText={clearingError(setTyped)}
        onSubmitEditing={submit}
        submitBehavior="submit"
        returnKeyType="go"
        editable={!busy}
        maxLength={128}
        placeholder={texts.pwPlaceholder}
        accessibilityLabel={texts.pwPlaceholder}
        autoComplete="off"
        importantForAutofill="no"
        autoCapitalize="none"
        autoCorrect={false}
        spellCheck={false}
        style={[formStyles(colors).box, styles.box, error !== null && { borderColor: colors.danger }]}
        inputStyle={styles.input}
      />
      <ErrorLine text={error} style={styles.error} />
      <AccountButton label={texts.open} onPress={submit} disabled={!password} loading={busy} />
      {onSignIn && <LinkButton role="link" label={texts.pwSignIn} onPress={onSignIn} />}
    </CenteredPage>
  );
}

const styles = StyleSheet.create({
  card: { padding: 20 },
  box: { width: '100%', paddingVertical: 0, minHeight: 50 },
  input: { textAlign: 'center' },
  error: { marginBottom: 0, textAlign: 'center' },
});
