import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat, stillShown } from '@/chat/state/chatIdentity';
import { copyLang } from '@/i18n/languages';
import { getUiLanguage, t } from '@/i18n/translation';
import { notServedHere } from '@/settings/cross-site/siteRules';

/** Opens a new chat with a copy of all messages up to this reply. */
export async function branchFrom(chat: OpenChat, replyId: string) {
  if (isNewChat(chat) || chat.branchingId.get()) return;
  const isShown = stillShown(chat);
  chat.branchingId.set(replyId);
  try {
    const { id } = await api.branchConversation(
      chat.conversationId.get(),
      replyId,
      copyLang(getUiLanguage()),
    );
    void queryClient.invalidateQueries({ queryKey: ['threads'] });
    if (isShown()) chat.surroundings.openChat(id);
  } catch (error) {
    const text = t(notServedHere(error) ? 'settings.crossSiteNotHere' : 'chat.branchFailed');
    if (isShown()) chat.surroundings.toast.show(text, 'error');
  } finally {
    if (isShown()) chat.branchingId.set(null);
  }
}
