import { requestAiDataConsent } from '@/api/request/gates/gateRequesters';
import { queryClient } from '@/cache/queryClient';
import type { OpenChat } from '@/chat/openChat';
import { isLive } from '@/chat/state/run';
import { threadIn } from '@/conversations/threads/threadIn';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { askCrossSite } from '@/settings/cross-site/crossSiteConsent';
import { leavesMainlandSite } from '@/settings/cross-site/siteRules';

/** A chat of the mainland site goes to a model elsewhere only when the user allows that. */
async function mayLeaveSite(chat: OpenChat): Promise<boolean> {
  if (isLive(chat)) return true;
  const thread = threadIn(queryClient.getQueryData(threadsQuery.queryKey), chat.conversationId.get());
  if (!leavesMainlandSite(thread, chat.selection.get().model)) return true;
  return (await askCrossSite(chat.user.id)) !== 'declined';
}

/** What has to be agreed to before anything is sent. Asked here, as long as the chat is on screen. */
export const userAgrees = async (chat: OpenChat, isShown: () => boolean): Promise<boolean> =>
  (await requestAiDataConsent()) && isShown() && (await mayLeaveSite(chat)) && isShown();
