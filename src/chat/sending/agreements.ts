import { requestAiDataConsent } from '@/api/request/gates/gateRequesters';
import { queryClient } from '@/cache/queryClient';
import type { OpenChat } from '@/chat/openChat';
import { isLive } from '@/chat/state/run';
import { threadIn } from '@/conversations/threads/threadIn';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { askCrossSite } from '@/settings/cross-site/crossSiteConsent';
import { leavesMainlandSite } from '@/settings/cross-site/siteRules';

/** A chat stored in mainland China may use a model elsewhere only with the user's consent. */
async function mayLeaveSite(chat: OpenChat): Promise<boolean> {
  // The message goes into the running reply, for which the user has already agreed.
  if (isLive(chat)) return true;
  const thread = threadIn(queryClient.getQueryData(threadsQuery.queryKey), chat.conversationId.get());
  if (!leavesMainlandSite(thread, chat.selection.get().model)) return true;
  return (await askCrossSite(chat.user.id)) !== 'declined';
}

export const userAgrees = async (chat: OpenChat, isShown: () => boolean): Promise<boolean> =>
  (await requestAiDataConsent()) && isShown() && (await mayLeaveSite(chat)) && isShown();
