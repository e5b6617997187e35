import type { OpenChat } from '@/chat/openChat';
import { setDetached } from '@/chat/scrolling/scrollPosition';
import { browserLogins, dropBrowserLogin, settleBrowserLogin } from '@/cloud-browser/sign-in/loginNotes';
import { cloudScreenRoute, computerScreenRoute } from '@/computers/computerRoutes';
import { t } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { refreshBrowserSignIns } from './browserSignIns';

/**
 * Called when a sign-in request of the assistant's browser has ended. `outcome` "manual" means that the user
 * wants to sign in on the computer's screen, which opens then.
 */
export function answerBrowserSignIn(
  chat: OpenChat,
  requestId: string,
  outcome: string,
  kind?: string | null,
) {
  const id = chat.conversationId.get();
  const note = browserLogins(id).find(({ request_id }) => request_id === requestId);
  if (outcome === 'expired') {
    if (note?.status !== 'pending') return;
    const text = kind === 'form' || kind === 'confirm' ? 'browserInput.expired' : 'browserLogin.expired';
    chat.surroundings.toast.show(t(text), 'info');
    return dropBrowserLogin(requestId);
  }
  settleBrowserLogin(requestId, outcome);
  // The server names one request at a time, so another one may follow.
  void refreshBrowserSignIns(chat);
  // The list scrolls on with the reply, which continues now.
  setDetached(chat, false);
  if (outcome !== 'manual' || !note || !chat.screenFocused.get()) return;
  const { device_id, computer, local } = note;
  if (device_id) pushPage(computerScreenRoute({ device_id, name: computer ?? '' }, id));
  else if (!local) pushPage(cloudScreenRoute(id, { asConversation: true, takeover: true }));
}
