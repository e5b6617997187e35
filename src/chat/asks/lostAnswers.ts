import { setHalfAnswers } from '@/chat/draft/draft';
import { returnToComposer } from '@/chat/draft/returnToComposer';
import type { OpenChat } from '@/chat/openChat';
import { isLive } from '@/chat/state/run';
import { askIndex } from '@/chat/transcript/askIndex';
import { displayItems } from '@/chat/transcript/displayItems';
import type { UnsentAnswers } from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { askRecordsOf } from '@/render/cards/questions/askRecords';
import { isLeftOut } from '@/render/steps/rows/toolInput';
import { waitingAskKey } from './liveAsk';

/**
 * Whether the question can no longer be answered: another device answered it, or its reply was stopped or
 * regenerated.
 */
function isNoLongerAsked(chat: OpenChat, key: string): boolean {
  const rows = chat.chatRows.get();
  if (waitingAskKey(askIndex(displayItems(chat, rows)).waiting) === key) return false;
  const tools = rows.findLast(({ role }) => role === 'assistant')?.tools ?? [];
  const isAsked = ({ id }: { id: string }) => key.startsWith(`${id}:`);
  if (askRecordsOf(tools, 'settled').some(({ ask }) => isAsked(ask))) return true;
  // The server may leave out a long question, which is then loaded after its reply.
  if (tools.some((step) => isAsked(step) && isLeftOut(step, 'output'))) return false;
  const isHistoryLoaded = chat.historyTried.get() && chat.historyQuery.get().isSuccess;
  // The server is being asked whether a reply is running, and the question may belong to that reply.
  const mayRun = isLive(chat) || chat.run.get().reading !== null;
  return isHistoryLoaded && !mayRun && rows.every(({ persisted }) => persisted);
}

/** Keeps what the user typed into the form of a question that is gone, unless it was already sent. */
function moveTypedToComposer(chat: OpenChat, { state }: UnsentAnswers) {
  const sentTexts = chat.chatRows
    .get()
    .flatMap(({ role, text, tools }) =>
      role === 'user' ? [text] : askRecordsOf(tools, 'settled').map(({ answer }) => answer),
    );
  const text = state.drafts
    .flatMap(({ other, otherOn }) => (otherOn ? other.trim() : []))
    .filter((answer) => !sentTexts.some((sent) => sent?.includes(answer)))
    .join('\n');
  void returnToComposer(chat, chat.conversationId.get(), { ...emptyDraft(), text });
}

/** Stores an unfinished form. Only one is kept: what was typed into the form before goes to the composer. */
export function keepHalfAnswers(chat: OpenChat, answers: UnsentAnswers) {
  const before = chat.halfAnswers.get();
  setHalfAnswers(chat, answers);
  if (before && before.key !== answers.key) moveTypedToComposer(chat, before);
}

export function rescueLostAnswers(chat: OpenChat): () => void {
  const rescue = () => {
    const answers = chat.halfAnswers.get();
    if (!answers || !isNoLongerAsked(chat, answers.key)) return;
    setHalfAnswers(chat, null);
    moveTypedToComposer(chat, answers);
  };
  return combineUnsubscribes(
    ...[chat.chatRows, chat.historyTried, chat.run].map((value) => value.subscribe(rescue)),
  );
}
