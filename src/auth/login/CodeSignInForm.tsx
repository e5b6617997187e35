/*
 * Draws the form for signing in with a code sent to an email address or a phone number. It holds
 * no state of its own: the typed values, sending and countdown come from `form`, the contact kind
 * and region from `options`, and the progress and error of the sign-in from `attempt`. The usual
 * path is to enter a contact, have `sendCode` run, type the code and run `signIn`, each of them
 * also reachable from the keyboard's return key. A link at the end switches between email and
 * phone.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { AccountButton } from '@/ui/controls/AccountButton';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { Touchable } from '@/ui/controls/Touchable';
import type { Attempt } from '@/ui/controls/useAttempt';
import { EMAIL_INPUT } from '@/ui/forms/emailInput';
import { LineInput } from '@/ui/forms/LineInput';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { flagForRegion } from '../phone/phoneNumbers';
import { loginCopy } from './loginCopy';
import { loginStyles } from './loginStyles';
import type { SignInOptions } from './signInOptions';
import type { CodeSignIn } from './useCodeSignIn';

/**
 * `attempt` comes from the parent instead of being created here, so other controls that receive
 * the same object show and obey the same busy state and error.
 */
type Props = { form: CodeSignIn; options: SignInOptions; attempt: Attempt; onChooseRegion: () => void };

export function CodeSignInForm({ form, options, attempt, onChooseRegion }: Props) {
  const copy = useCopy(loginCopy);
  const { colors } = useTheme();
  const look = loginStyles(colors);
  const { busy, error } = attempt;
  // Locks whatever determines the recipient: the contact field, the region button and the
  // email/phone link. The code field below depends on `busy` alone, so a code can already be typed
  // while the request to send it is still running.
  const locked = busy || form.sending;
  const byEmail = options.contactKind === 'email';
  // The region's flag followed by its calling code: a `dial` of 86 is shown as the flag and "+86".
  // The same text completes the region button's accessibility label, so a screen reader also gets
  // the current choice.
  const dial = `${flagForRegion(options.region.cc)} +${options.region.dial}`;
  return (
    <View>
      {byEmail ? (
        <LineInput
          key="email"
          value={form.contacts.email}
          onChangeText={form.changeContact}
          editable={!locked}
          placeholder={copy.email}
          accessibilityLabel={copy.email}
          {...EMAIL_INPUT}
          returnKeyType="send"
          onSubmitEditing={form.sendCode}
          style={look.field}
        />
      ) : (
        <View style={look.row}>
          <Touchable
            accessibilityLabel={`${copy.regionTitle}, ${dial}`}
            disabled={locked}
            onPress={onChooseRegion}
            style={[look.field, styles.dial]}
          >
            <Text style={{ color: colors.text, fontSize: 16 }}>{dial}</Text>
            <Ionicons name="chevron-down" size={14} color={colors.textDim} />
          </Touchable>
          <LineInput
            key="phone"
            value={form.contacts.phone}
            onChangeText={form.changeContact}
            editable={!locked}
            placeholder={copy.phone}
            accessibilityLabel={copy.phone}
            keyboardType="phone-pad"
            autoComplete="tel"
            returnKeyType="send"
            onSubmitEditing={form.sendCode}
            style={[look.field, look.grow]}
          />
        </View>
      )}
      <View style={look.row}>
        <LineInput
          value={form.code}
          onChangeText={form.changeCode}
          editable={!busy}
          placeholder={copy.code}
          accessibilityLabel={copy.code}
          keyboardType="number-pad"
          autoComplete="one-time-code"
          returnKeyType="done"
          submitBehavior="submit"
          onSubmitEditing={form.signIn}
          style={[look.field, look.grow]}
        />
        <SendButton form={form} disabled={busy} />
      </View>
      {!!form.notice && (
        <Text accessibilityLiveRegion="polite" style={[styles.notice, { color: colors.textDim }]}>
          {form.notice}
        </Text>
      )}
      {!!form.devHint && (
        <Text accessibilityLiveRegion="polite" style={[styles.hint, { color: colors.accent }]}>
          {form.devHint}
        </Text>
      )}
      <ErrorLine text={error} reservesHeight />
      <AccountButton label={copy.loginSignup} loading={busy} onPress={form.signIn} />
      <Touchable
        disabled={locked}
        onPress={() => form.switchTo(byEmail ? 'phone' : 'email')}
        style={look.link}
      >
        <Text style={look.linkText}>{byEmail ? copy.usePhone : copy.useEmail}</Text>
      </Touchable>
    </View>
  );
}

/**
 * Sends the code or shows why it can't be sent yet. `disabled` brings in the parent's busy state;
 * sending and the countdown are read from `form`.
 */
function SendButton({ form, disabled }: { form: CodeSignIn; disabled: boolean }) {
  const { t } = useTranslation();
  const copy = useCopy(loginCopy);
  const { colors } = useTheme();
  const { sending, secondsToResend } = form;
  // Sending takes precedence over the countdown. With 42 seconds left the label is "42s", and at 0
  // it becomes the normal text for sending a code again.
  const label = sending ? t('auth.sending') : secondsToResend > 0 ? `${secondsToResend}s` : copy.sendCode;
  // Kept apart from `disabled` because only waiting dims the button. During a sign-in it can't be
  // pressed either, but its look stays the same.
  const isWaiting = sending || secondsToResend > 0;
  return (
    <Touchable
      accessibilityLabel={label}
      accessibilityState={{ busy: sending, disabled: isWaiting || disabled }}
      disabled={isWaiting || disabled}
      onPress={form.sendCode}
      style={[styles.send, { borderColor: colors.accent }, isWaiting && styles.off]}
    >
      <Text style={[styles.sendText, { color: colors.accent }]}>{label}</Text>
    </Touchable>
  );
}

/**
 * The minimum width of `send` stops the button from shrinking when its label becomes as short as
 * "9s", which would also resize the code field next to it.
 */
const styles = StyleSheet.create({
  dial: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  send: {
    minWidth: 104,
    minHeight: 50,
    marginBottom: 12,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderRadius: radius.md,
    alignItems: 'center',
    justifyContent: 'center',
  },
  sendText: { fontSize: 15, fontWeight: '600' },
  off: { opacity: 0.45 },
  notice: { marginBottom: 12, fontSize: 13, lineHeight: 18 },
  hint: { marginBottom: 12, fontSize: 12 },
});
