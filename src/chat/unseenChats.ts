import { isCutOff, subscribeCutOff } from '@/api/connection/connectionStatus';
import { session } from '@/api/session/session';
import {
  askedDraft,
  askedQuestions,
  draftsWritten,
  forgetComposerDraft,
  subscribeAsked,
} from '@/composer/drafts/composerDrafts';
import { pause } from '@/lib/pause';
import { createQueue } from '@/lib/queue';
import { together } from '@/lib/together';
import type { Toasts } from '@/ui/notices/toasts';
import { enterChat, showConversation } from './chatWork';
import { chatsOfKey, chatsShowing, subscribeShown } from './conversation/shownChats';
import { hasDraft, ownParts } from './draft/draft';
import { giveToNewChat } from './leaving/goneChat';
import { createOpenChat, type OpenChat } from './openChat';
import { chatOutbox } from './outbox/chatOutbox';
import { type ChatParameters, isNewChat, isOwnChat, NEW_CHAT } from './state/chatIdentity';

const LOOK_MS = 500;

/** Somebody has opened it on a screen: what still waits here stands there, too. */
function isOpened(chat: OpenChat): boolean {
  const { draftKey } = chat.parameters.get();
  const others = [
    ...(draftKey && hasDraft(chat) ? chatsOfKey(draftKey) : []),
    ...(isNewChat(chat) ? [] : chatsShowing(chat.conversationId.get())),
  ];
  return others.some((other) => other !== chat);
}

/** Opens a chat as its screen does, without one. It ends at once when somebody opens it there. */
function openUnseen(conversationId: string, parameters: ChatParameters, toast: Toasts) {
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

/** Something may still go out by itself. */
function isSending(chat: OpenChat): boolean {
  const { ready, items } = chatOutbox(chat).state.get();
  const [head] = items;
  const isNext = head?.status === 'sending' || (head?.status === 'queued' && !head.restoreBlocked);
  const { isLive, isAccepted } = chat.run.get();
  const isAsking = chat.startingSend.get() || (isLive && !isAccepted);
  return !ready || isNext || chat.sendWaitsFor.get() !== null || isAsking;
}

/** Ends once the server has what was sent in the chat, or nothing more happens by itself. Replies go on without us. */
async function untilSent(chat: OpenChat) {
  do {
    await pause(LOOK_MS);
    // What was sent a moment ago is still being stored.
    await draftsWritten();
  } while (chat.mounted && isOwnChat(chat) && isSending(chat));
}

/** Sends what waits in a chat to which no list leads. */
export const sendInUnlisted = (toast: Toasts) => async (conversationId: string) => {
  const opened = openUnseen(conversationId, {}, toast);
  await opened?.whileSending();
  opened?.leave();
};

async function ask(chatKey: string, project: string | undefined, toast: Toasts) {
  const opened = openUnseen(NEW_CHAT, { temp: '1', draftKey: chatKey, project }, toast);
  if (!opened) return;
  const { chat, whileSending, leave } = opened;
  const name = askedDraft(chatKey);
  // What comes back must not get in the way of what is written in a new chat on screen.
  chat.newDraft = { name, aside: null };
  await whileSending();
  const isBack = chat.mounted && hasDraft(chat) && isOwnChat(chat);
  leave();
  if (!isBack) return;
  giveToNewChat(chat.user.id, ownParts(chat));
  forgetComposerDraft(chat.user.id, name);
}

/**
 * What was sent from new chats without a network goes out once there is one, each question in a chat of its own,
 * although their screens are gone.
 */
export function followAskedQuestions(toast: Toasts): () => void {
  const inTurn = createQueue();
  const waiting = () => {
    const userId = session.getUserId();
    const questions = userId && !isCutOff() ? askedQuestions(userId) : [];
    return questions.filter(({ chatKey }) => !chatsOfKey(chatKey).length);
  };
  const askNext = async () => {
    const [next] = waiting();
    if (next) await ask(next.chatKey, next.draft.asked?.project, toast);
  };
  const look = () => {
    for (const _ of waiting()) void inTurn(askNext);
  };
  // A chat that is being left still counts as shown.
  const lookSoon = () => void setTimeout(look);
  lookSoon();
  return together(subscribeAsked(lookSoon), subscribeCutOff(lookSoon));
}
