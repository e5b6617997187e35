import { StyleSheet, View } from 'react-native';
import { appSiteOn } from '@/api/origins/networkHints';
import { ApiError } from '@/api/request/apiError';
import { useChat } from '@/chat/ChatContext';
import { rereadHistory } from '@/chat/history/historyPages';
import { useTranslation } from '@/i18n/translation';
import { askCrossSite } from '@/settings/cross-site/crossSiteConsent';
import { PillButton } from '@/ui/controls/PillButton';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

const UNREACHABLE = ['REMOTE_SITE_UNAVAILABLE', 'ACCOUNT_SITE_UNREACHABLE'];

/** Chats that are kept at the service's other site may need a consent, or that site may be away. */
const codeOf = (error: unknown) => (appSiteOn() && error instanceof ApiError ? (error.code ?? '') : '');

/** The messages could not be read, and the device has none. */
export function HistoryError() {
  const chat = useChat();
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const code = chat.historyQuery.use(({ error }) => codeOf(error));
  const isReading = chat.historyQuery.use(({ isFetching }) => isFetching);
  const needsConsent = code === 'CROSS_SITE_CONSENT_REQUIRED';
  const reread = () => void rereadHistory(chat);

  async function allow() {
    const answer = await askCrossSite(chat.user.id, 'relay');
    if (answer === 'granted') reread();
    if (answer === 'unavailable') chat.surroundings.toast.error(t('settings.aiDataSharingFailed'));
  }
  const unavailable = UNREACHABLE.includes(code)
    ? 'settings.crossSiteUnavailable'
    : 'chat.historyUnavailable';
  return (
    <View style={styles.centered}>
      <Text style={[font.label, styles.text, { color: colors.textDim }]}>
        {t(needsConsent ? 'settings.crossSiteNeeded' : unavailable)}
      </Text>
      <PillButton
        label={t(needsConsent ? 'settings.crossSiteAgree' : 'common.retry')}
        loading={isReading}
        onPress={needsConsent ? () => void allow() : reread}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  centered: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: space.xl, gap: space.lg },
  text: { textAlign: 'center' },
});
