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
import { deleteUnusedChat } from './conversation/newConversation';
import { chatsOfKey } from './conversation/shownChats';
import { hasDraft, ownParts } from './draft/draft';
import { giveToNewChat } from './leaving/goneChat';
import { createOpenChat, type OpenChat } from './openChat';
import { chatOutbox } from './outbox/chatOutbox';
import { type ChatParameters, isOwnChat, NEW_CHAT } from './state/chatIdentity';
import { untilAccepted } from './state/run';

const LOOK_MS = 500;

/** Opens a chat as its screen does, without one. */
function openUnseen(conversationId: string, parameters: ChatParameters, toast: Toasts) {
  const user = session.getUser();
  if (!user) return null;
  let leave = () => {};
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
        // Somebody has opened the question meanwhile: it goes out from there.
        if (isTakenOver(chat)) return void deleteUnusedChat(id);
        leave();
        showConversation(chat, id);
        leave = enterChat(chat);
      },
    },
  });
  return {
    chat,
    enter() {
      leave = enterChat(chat);
    },
    leave: () => leave(),
  };
}

function isTakenOver(chat: OpenChat): boolean {
  const { draftKey } = chat.parameters.get();
  return Boolean(draftKey) && chatsOfKey(draftKey).some((other) => other !== chat);
}

/** Something may still go out by itself. */
function isSending(chat: OpenChat): boolean {
  const { ready, items } = chatOutbox(chat).state.get();
  const [head] = items;
  const isNext = head?.status === 'sending' || (head?.status === 'queued' && !head.restoreBlocked);
  return !ready || isNext || chat.sendWaitsFor.get() !== null || chat.startingSend.get();
}

/** Ends once the server has what was sent in the chat, or nothing more happens by itself. Replies go on without us. */
async function untilSent(chat: OpenChat) {
  do {
    await pause(LOOK_MS);
    // What was sent a moment ago is still being stored.
    await draftsWritten();
  } while (isSending(chat) && isOwnChat(chat) && !isTakenOver(chat));
  if (!isTakenOver(chat)) await untilAccepted(chat);
}

/** Sends what waits in a chat to which no list leads. */
export const sendInUnlisted = (toast: Toasts) => async (conversationId: string) => {
  const opened = openUnseen(conversationId, {}, toast);
  opened?.enter();
  if (opened) await untilSent(opened.chat);
  opened?.leave();
};

async function ask(chatKey: string, project: string | undefined, toast: Toasts) {
  const opened = openUnseen(NEW_CHAT, { temp: '1', draftKey: chatKey, project }, toast);
  if (!opened) return;
  const { chat, enter, leave } = opened;
  const name = askedDraft(chatKey);
  // What comes back must not get in the way of what is written in a new chat on screen.
  chat.newDraft = { name, aside: null };
  enter();
  await untilSent(chat);
  const isBack = hasDraft(chat) && isOwnChat(chat) && !isTakenOver(chat);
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
