/*
 * Shows why a reply failed and, where the user's consent is needed, a button that gives it. The
 * wording is chosen from the specific to the general.
 */
import { StyleSheet, View } from 'react-native';
import { useChat } from '@/chat/ChatContext';
import { allowCrossSite } from '@/chat/conversation/sharedChatActions';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { userErrorMessage } from '@/i18n/errorWording';
import { type Translate, useTranslation } from '@/i18n/translation';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PillButton } from '@/ui/controls/PillButton';
import { space } from '@/ui/theme/scales';
import { isSiteError } from './replyProblems';

/**
 * The order matters: a message of the row's own wins over all wording by kind, and the lookup by
 * code comes last.
 */
function wordingOf({ errorKind = 'reply', errorMessage, ...row }: ChatRow, t: Translate): string {
  if (errorMessage) return errorMessage;
  if (errorKind === 'device') return t('chat.localDeviceOffline');
  // This holds only for rows marked as errored. A row of kind 'site' without that mark goes on to
  // the lookup with the code 'SITE'.
  if (isSiteError({ errored: row.errored, errorKind })) return t('settings.crossSiteUnavailable');
  const fallback = t(errorKind === 'network' ? 'chat.replyFailedNetwork' : 'chat.replyFailed');
  return userErrorMessage({ code: errorKind.toUpperCase() }, fallback);
}

/** Why a reply failed, with what helps. */
export function ReplyError({ row }: { row: ChatRow }) {
  const chat = useChat();
  const { t } = useTranslation();
  // The button depends on the kind alone, so it also stands beside a message of the row's own. In
  // a narrow row it wraps below the text.
  return (
    <View style={styles.error}>
      <ErrorLine text={wordingOf(row, t)} style={styles.text} />
      {row.errorKind === 'site_consent' && (
        <PillButton
          small
          label={t('settings.crossSiteAgree')}
          onPress={() => void allowCrossSite(chat, false)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  text: { flexShrink: 1, marginBottom: 0 },
  error: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.sm },
});
