import { isCutOff, subscribeCutOff } from '@/api/connection/connectionStatus';
import { session } from '@/api/session/session';
import {
  draftsWritten,
  firstMessageDraft,
  firstMessages,
  forgetComposerDraft,
  subscribeFirstMessages,
} from '@/composer/drafts/composerDrafts';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { pause } from '@/lib/pause';
import { createQueue } from '@/lib/queue';
import type { Toasts } from '@/ui/notices/toasts';
import { enterChat, showConversation } from './chatWork';
import { hasDraft, ownParts } from './draft/draft';
import { giveToNewChat } from './leaving/goneChat';
import { createOpenChat, type OpenChat } from './openChat';
import { chatOutbox } from './outbox/chatOutbox';
import { type ChatParameters, isChatUserSignedIn, isNewChat, NEW_CHAT } from './state/chatIdentity';
import { chatsOfKey, chatsShowing, subscribeShown } from './state/shownChats';

const LOOK_MS = 500;

/** Whether a screen shows the same chat: that screen sends the waiting messages. */
function isOpened(chat: OpenChat): boolean {
  const { draftKey } = chat.parameters.get();
  const others = [
    ...(draftKey && hasDraft(chat) ? chatsOfKey(draftKey) : []),
    ...(isNewChat(chat) ? [] : chatsShowing(chat.conversationId.get())),
  ];
  return others.some((other) => other !== chat);
}

function openWithoutScreen(conversationId: string, parameters: ChatParameters, toast: Toasts) {
  const user = session.getUser();
  if (!user) return null;
  let end = () => {};
  const leave = () => {
    const last = end;
    end = () => {};
    last();
  };
  const chat = createOpenChat({
    user,
    conversationId,
    parameters,
    surroundings: {
      toast,
      openChat() {},
      openNewChat() {},
      setParameters({ id }) {
        if (!id) return;
        leave();
        showConversation(chat, id);
        end = enterChat(chat);
      },
    },
  });
  return {
    chat,
    async whileSending() {
      if (isOpened(chat)) return;
      end = enterChat(chat);
      const stop = subscribeShown(() => isOpened(chat) && leave());
      await untilSent(chat);
      stop();
    },
    leave,
  };
}

function isSending(chat: OpenChat): boolean {
  const { ready, items } = chatOutbox(chat).state.get();
  const [head] = items;
  const isNext = head?.status === 'sending' || (head?.status === 'queued' && !head.restoreBlocked);
  const { isLive, isAccepted } = chat.run.get();
  const isAsking = chat.startingSend.get() || (isLive && !isAccepted);
  return !ready || isNext || chat.sendWaitsFor.get() !== null || isAsking;
}

/**
 * Resolves when the server has all messages, or when the remaining ones need the user. Doesn't wait for
 * replies.
 */
async function untilSent(chat: OpenChat) {
  do {
    await pause(LOOK_MS);
    // A message that was just sent may still be on its way to the disk.
    await draftsWritten();
  } while (chat.mounted && isChatUserSignedIn(chat) && isSending(chat));
}

export const sendInUnlisted = (toast: Toasts) => async (conversationId: string) => {
  const opened = openWithoutScreen(conversationId, {}, toast);
  await opened?.whileSending();
  opened?.leave();
};

async function ask(chatKey: string, project: string | undefined, toast: Toasts) {
  const opened = openWithoutScreen(NEW_CHAT, { temp: '1', draftKey: chatKey, project }, toast);
  if (!opened) return;
  const { chat, whileSending, leave } = opened;
  const name = firstMessageDraft(chatKey);
  // If the question is refused, it must not overwrite the draft of the new chat on screen.
  chat.newDraft = { name, aside: null };
  await whileSending();
  const isBack = chat.mounted && hasDraft(chat) && isChatUserSignedIn(chat);
  leave();
  if (!isBack) return;
  giveToNewChat(chat.user.id, ownParts(chat));
  forgetComposerDraft(chat.user.id, name);
}

/**
 * Sends questions that were asked in new chats without a network and whose screens are closed, each in a chat
 * of its own.
 */
export function followAskedQuestions(toast: Toasts): () => void {
  const inTurn = createQueue();
  const waiting = () => {
    const userId = session.getUserId();
    const questions = userId && !isCutOff() ? firstMessages(userId) : [];
    return questions.filter(({ chatKey }) => !chatsOfKey(chatKey).length);
  };
  const askNext = async () => {
    const [next] = waiting();
    if (next) await ask(next.chatKey, next.draft.asked?.project, toast);
  };
  const look = () => {
    for (const _ of waiting()) void inTurn(askNext);
  };
  // Deferred, because a chat that is being closed still counts as open.
  const lookSoon = () => void setTimeout(look);
  lookSoon();
  return combineUnsubscribes(subscribeFirstMessages(lookSoon), subscribeCutOff(lookSoon));
}
