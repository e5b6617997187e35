/*
 * Shows why a reply failed and offers what can be done about it. A balance error with no other
 * payer gets the quota card of the current user; any other failure becomes one line of text, with
 * a consent button for `site_consent` and a retry button unless it is a site error. The retry
 * passes a second check inside the button itself, which draws nothing unless the row can be
 * regenerated right now.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { allowCrossSite } from '@/chat/conversation/sharedChatActions';
import { useWhenRegenerable } from '@/chat/replies/lastReply';
import { otherPayer } from '@/chat/replies/otherAsker';
import { isSiteError, problemText } from '@/chat/replies/replyProblems';
import { regenerate } from '@/chat/sending/regenerateReply';
import { useChat } from '@/chat/state/ChatContext';
import { useModelKeys } from '@/conversations/model-keys/useModelKeys';
import { byokModel } from '@/conversations/models/chatModels';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { useTranslation } from '@/i18n/translation';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PillButton } from '@/ui/controls/PillButton';
import { space } from '@/ui/theme/scales';
import { CreditsQuotaCard } from '@/usage/notices/QuotaCard';

export function ReplyError({ row }: { row: ChatRow }) {
  const chat = useChat();
  const { t } = useTranslation();
  const isModelKeyGone = useIsModelKeyGone();
  // Worked out inside the selector, so that the notice follows later changes of the chat's rows.
  const payer = chat.chatRows.use((rows) => otherPayer(chat, rows, row));
  const isUnpaid = row.errorKind === 'balance';
  if (isUnpaid && !payer) {
    return (
      <View style={styles.balance}>
        <CreditsQuotaCard userId={chat.user.id} />
        <RetryButton row={row} />
      </View>
    );
  }
  // The deleted key is named only for a reply error that left no text: with `text` '' and the key
  // gone, the line says so, but with any text in the row `problemText` decides.
  const hasNoText = row.errorKind === 'reply' && !row.text;
  const problem = hasNoText && isModelKeyGone ? t('chat.modelKeyDeleted') : problemText(row, t);
  return (
    <View style={styles.error}>
      <ErrorLine
        quiet
        text={isUnpaid && payer?.name ? t('billing.limitReachedByOther', { name: payer.name }) : problem}
        style={styles.text}
      />
      {row.errorKind === 'site_consent' && (
        <PillButton
          small
          label={t('settings.crossSiteAgree')}
          onPress={() => void allowCrossSite(chat, 'sending')}
        />
      )}
      {!isSiteError(row) && <RetryButton row={row} />}
    </View>
  );
}

/** For models that are used with the user's own key: whether that key was deleted. */
function useIsModelKeyGone(): boolean {
  const keyId = byokModel(useChat().selection.use().model)?.keyId;
  const { enabled, items, query } = useModelKeys();
  const { refetch } = query;
  // The key may have been deleted on another device.
  useEffect(() => {
    // Models without a key of the user's own have no `keyId` and cause no request.
    if (keyId) void refetch();
  }, [keyId, refetch]);
  // If the user then chooses another model, the reason for the failure stays the same.
  const wasGone = useRef(false);
  // Until `enabled` is true, a key missing from the list doesn't count as deleted. `||=` keeps the
  // first true for as long as the component is mounted, and setting it during render lets the same
  // render return it.
  wasGone.current ||= enabled && keyId !== undefined && !items.some(({ id }) => id === keyId);
  return wasGone.current;
}

function RetryButton({ row }: { row: ChatRow }) {
  const chat = useChat();
  const { t } = useTranslation();
  const whenRegenerable = useWhenRegenerable(chat, row);
  const regenerating = chat.regenerating.use();
  // This return has to stay below the hooks, because React needs the same hooks in every render.
  if (whenRegenerable !== 'now') return null;
  return (
    <PillButton
      small
      label={t('common.retry')}
      loading={regenerating}
      onPress={() => void regenerate(chat, row.id)}
    />
  );
}

const styles = StyleSheet.create({
  balance: { alignItems: 'flex-start', gap: space.sm },
  text: { flexShrink: 1, marginBottom: 0 },
  error: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.sm },
});
