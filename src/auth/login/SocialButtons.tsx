/*
 * Draws a divider and a button for each social sign-in that the options offer, or nothing if
 * neither is offered. A press goes through `signInWith`, which runs the provider's sign-in inside
 * the parent's attempt, holds app updates meanwhile and turns a failure into a sentence. Because
 * the attempt belongs to the parent, its busy flag disables these buttons also while another
 * sign-in that shares it is running.
 */
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import type { Attempt } from '@/ui/controls/useAttempt';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { holdAppUpdateWhile } from '@/update/calm/holds';
import { useAuth } from '../AuthProvider';
import { friendlyAuthError } from '../authErrors';
import { googleErrorMessage } from '../social/googleSignIn';
import { SocialCancelled } from '../social/SocialCancelled';
import { wechatErrorMessage, wechatSignIn } from '../social/weChatSignIn';
import type { SignInOptions } from './signInOptions';

const WECHAT_GREEN = '#07C160';

type Props = { options: SignInOptions; attempt: Attempt };

export function SocialButtons({ options, attempt: { busy, attempt } }: Props) {
  const { t } = useTranslation();
  const { colors, ui } = useTheme();
  const { signInWithGoogle, refreshFromSession } = useAuth();
  // The hooks must stay above this return, since React needs the same hooks in the same order on
  // every render.
  if (!options.offersGoogle && !options.offersWeChat) return null;

  // The steps depend on each other: WeChat's result is sent to the server, and the session is
  // refreshed only once the server has accepted it. A rejection skips the rest and reaches the
  // error wording below.
  const signInWithWeChat = async () => {
    await api.loginWithWeChat(await wechatSignIn());
    await refreshFromSession();
  };
  // A cancelled sign-in gives null, so no message appears. Otherwise the first wording that isn't
  // null wins: Google's, then WeChat's, then the general one with the provider's name.
  const signInWith = (signIn: () => Promise<void>, provider: string) =>
    attempt(
      () => holdAppUpdateWhile(signIn),
      (error) =>
        error instanceof SocialCancelled
          ? null
          : (googleErrorMessage(error) ??
            wechatErrorMessage(error) ??
            friendlyAuthError(error, t('auth.socialLoginFailed', { provider }))),
    );

  const line = [styles.line, { backgroundColor: colors.border }];
  // While idle the last entry is false, which React Native ignores in a style array.
  const button = [ui.btnGhost, styles.button, busy && ui.btnDisabled];
  return (
    <View>
      <View style={styles.divider}>
        <View style={line} />
        <Text style={{ color: colors.textDim, fontSize: 13 }}>{t('auth.or')}</Text>
        <View style={line} />
      </View>
      {options.offersGoogle && (
        <Touchable
          disabled={busy}
          onPress={() => signInWith(signInWithGoogle, t('auth.providerGoogle'))}
          style={button}
        >
          <Ionicons name="logo-google" size={18} color={colors.text} />
          <Text style={ui.btnGhostText}>{t('auth.loginWithGoogle')}</Text>
        </Touchable>
      )}
      {options.offersWeChat && (
        <Touchable
          disabled={busy}
          onPress={() => signInWith(signInWithWeChat, t('auth.providerWeChat'))}
          style={button}
        >
          <Ionicons name="logo-wechat" size={20} color={WECHAT_GREEN} />
          <Text style={ui.btnGhostText}>{t('auth.loginWithWeChat')}</Text>
        </Touchable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  divider: { flexDirection: 'row', alignItems: 'center', gap: 12, marginVertical: 12 },
  line: { flex: 1, height: StyleSheet.hairlineWidth },
  button: { flexDirection: 'row', gap: 10, marginBottom: 12 },
});
