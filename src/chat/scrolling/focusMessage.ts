import { loadBackTo } from '@/chat/history/olderHistory';
import type { OpenChat } from '@/chat/openChat';
import { type ChatParameters, stillShown } from '@/chat/state/chatIdentity';
import { perChat } from '@/chat/state/perChat';
import { rowKey } from '@/chat/transcript/displayItems';
import { itemsWithSpeech, restartWindow } from '@/chat/transcript/mountedItems';
import { searchableText, visibleLine } from '@/chat/transcript/searchedText';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { userErrorMessage } from '@/i18n/errorWording';
import { t } from '@/i18n/translation';
import type { Store } from '@/lib/store';
import { type FocusTarget, indexInHistory, rowOfTarget, searchHitIn } from './focusTarget';
import { measurePinView } from './measurePinView';
import { revealTranscript } from './revealTranscript';
import { clearPin, releasePin, scrollToBottom } from './rowPin';
import { cancelRepeatedScroll, endOffset, scrollTo, setDetached } from './scrollPosition';

/** How long a frame is shown around the message, and how long the searched words are highlighted. */
const RING_MS = 2600;
const HIT_MS = 5200;
/** Rows that are shown above the message. */
const CONTEXT_ROWS = 5;
/** A match closer to the edge of the view than this, in points, is scrolled further in. */
const HIT_MARGIN = 80;
const RETRY_MS = 80;
/** After a jump, the list may take this long to report where it is. */
const SETTLE_MS = 500;
const MAX_MEASURE_TRIES = 14;
/** On a slow device, rendering the many rows above an old message can take ten seconds. */
const MAX_SCROLL_TRIES = 125;

/** `count` identifies the newest call of `focusMessage`, which cancels the older ones. */
const searchesOf = perChat(() => ({ count: 0, timers: new Set<ReturnType<typeof setTimeout>>() }));

function afterDelay(chat: OpenChat, ms: number, step: () => void) {
  const { timers } = searchesOf(chat);
  const timer = setTimeout(() => {
    timers.delete(timer);
    step();
  }, ms);
  timers.add(timer);
}

const pause = (chat: OpenChat, ms: number) => new Promise<void>((resolve) => afterDelay(chat, ms, resolve));

const whenTrue = (store: Store<boolean>) =>
  new Promise<void>((resolve) => {
    const look = () => {
      if (!store.get()) return;
      stop();
      resolve();
    };
    const stop = store.subscribe(look);
    look();
  });

async function findRow(chat: OpenChat, target: FocusTarget, isCurrent: () => boolean) {
  const shown = rowOfTarget(chat.chatRows.get(), target);
  if (shown) return shown;
  await whenTrue(chat.historyTried);
  if (!isCurrent()) return undefined;
  const isFound = await loadBackTo(chat, (messages) => indexInHistory(messages, target), isCurrent);
  if (isFound) return rowOfTarget(chat.chatRows.get(), target);
  if (!target.runId || !isCurrent()) return undefined;
  // If the routine's run has no message of its own, the chat's first reply is shown.
  await loadBackTo(chat, (messages) => messages.findIndex(({ is_user }) => !is_user), isCurrent);
  return chat.chatRows.get().find(({ role }) => role === 'assistant');
}

/** `position` is where the message ends up in the view: 0 is the top, and 0.5 the middle. */
async function scrollToFocus(chat: OpenChat, id: string, position: number, isCurrent: () => boolean) {
  const items = itemsWithSpeech(chat);
  const index = items.findIndex((item) => item.id === id);
  const item = items[index];
  if (!item) return;
  // Phones only estimate where rows are that they haven't rendered. The first rows of a list always are.
  if (!chat.views.rows.has(id)) {
    clearPin(chat);
    restartWindow(chat, items.length - index + CONTEXT_ROWS);
  }
  releasePin(chat);
  setDetached(chat, true);
  cancelRepeatedScroll(chat);
  chat.scroll.movedByReader = false;
  for (let tries = 0; tries < MAX_SCROLL_TRIES && isCurrent(); tries += 1) {
    if (chat.views.list?.scrollToRow(rowKey(item), position)) return;
    await pause(chat, RETRY_MS);
  }
}

type Hit = NonNullable<ReturnType<typeof searchHitIn>>;

export const setSearchHitMark = ({ searchHitMark }: OpenChat, hit: Hit | null) => searchHitMark.set(hit);

function highlight(chat: OpenChat, id: string, hit: Hit | null, isLasting = false) {
  setSearchHitMark(chat, hit);
  chat.focusRingRowId.set(hit ? null : id);
  if (!hit)
    afterDelay(chat, RING_MS, () => chat.focusRingRowId.get() === id && chat.focusRingRowId.set(null));
  else if (!isLasting)
    afterDelay(chat, HIT_MS, () => chat.searchHitMark.get() === hit && chat.searchHitMark.set(null));
}

async function measureRow(chat: OpenChat, id: string, isCurrent: () => boolean) {
  for (let tries = 0; chat.views.list && tries < MAX_MEASURE_TRIES && isCurrent(); tries += 1) {
    await pause(chat, RETRY_MS);
    const [message, frame, content] = await Promise.all([
      measurePinView(chat.views.rows.get(id)),
      measurePinView(chat.views.frame),
      measurePinView(chat.views.list?.content()),
    ]);
    if (isCurrent() && message && frame && content) return { message, frame, content };
  }
  return null;
}

/**
 * Scrolls within a long message to the searched words, whose position is estimated from the amount of text
 * before them.
 */
async function scrollToHit(chat: OpenChat, row: ChatRow, { query }: Hit, isCurrent: () => boolean) {
  const line = searchableText(visibleLine(row));
  const fractionBefore = Math.max(0, line.indexOf(searchableText(query))) / (line.length || 1);
  const measured = await measureRow(chat, row.id, isCurrent);
  if (!measured) return;
  const { message, frame, content } = measured;
  const top = message.top + message.height * fractionBefore;
  const isVisible = top > frame.top + HIT_MARGIN && top < frame.top + frame.height - HIT_MARGIN;
  if (!isVisible) scrollTo(chat, Math.max(0, top - content.top - frame.height / 2));
}

/** If the newest message fits on the screen, the chat is at its end, where new messages are followed. */
async function followIfNewest(chat: OpenChat, id: string, isCurrent: () => boolean) {
  if (itemsWithSpeech(chat).at(-1)?.id !== id) return;
  const measured = await measureRow(chat, id, isCurrent);
  if (measured && measured.message.top - measured.content.top >= endOffset(chat) - 1) scrollToBottom(chat);
}

/** Loads a message, however old, scrolls to it and highlights it. A newer call cancels an older one. */
export async function focusMessage(chat: OpenChat, target: FocusTarget): Promise<void> {
  const searches = searchesOf(chat);
  searches.count += 1;
  const { count: searchId } = searches;
  const isShown = stillShown(chat);
  const isCurrent = () => searches.count === searchId && isShown();
  chat.focusing.set(true);
  try {
    const row = await findRow(chat, target, isCurrent);
    if (!isCurrent()) return;
    if (!row) return chat.surroundings.toast.info(t('errors.notFound'));
    await scrollToFocus(chat, row.id, target.isFromRoutine ? 0 : 0.5, isCurrent);
    if (!isCurrent()) return;
    if (target.isFromRoutine) {
      if (target.messageId) chat.seenMessageId.set(row.id);
      return await followIfNewest(chat, row.id, isCurrent);
    }
    const hit = searchHitIn(chat.chatRows.get(), row, target.hit);
    highlight(chat, row.id, hit, target.isMarkLasting);
    if (hit) await scrollToHit(chat, row, hit, isCurrent);
  } catch (error) {
    if (isCurrent()) {
      chat.surroundings.toast.show(userErrorMessage(error, t('chat.historyLoadFailed')), 'error');
    }
  } finally {
    if (isCurrent()) {
      chat.focusing.set(false);
      revealTranscript(chat);
    }
  }
}

export function stopFocus(chat: OpenChat) {
  searchesOf(chat).count += 1;
  chat.focusing.set(false);
}

export function clearFocus(chat: OpenChat) {
  stopFocus(chat);
  chat.focusRingRowId.set(null);
  chat.searchHitMark.set(null);
}

/** An empty string removes the parameter from the route. */
const NO_FOCUS = { focusMsg: '', focusQuery: '', focusRun: '', hitQuery: '' };

const focusKey = ({ focusMsg, focusQuery, focusRun }: ChatParameters) =>
  [focusMsg, focusQuery, focusRun].filter(Boolean).join(':');

/** True until the list has scrolled to the message that the route names: before, it is at its end. */
export const isOnWayToMessage = (parameters: ChatParameters) => focusKey(parameters) !== '';

/**
 * Scrolls to the message that the route names. Clears the parameters afterwards, so that a link to the same
 * message works again.
 */
export function followFocusParameters(chat: OpenChat): () => void {
  const isShown = stillShown(chat);
  let last = '';
  const look = () => {
    const parameters = chat.parameters.get();
    const key = focusKey(parameters);
    if (key === last) return;
    last = key;
    if (!key) return;
    const { focusMsg, focusQuery, focusRun, hitQuery } = parameters;
    // The ids of messages from routines begin with "sched:".
    const isFromRoutine = Boolean(focusRun) || (focusMsg?.startsWith('sched:') === true && !focusQuery);
    const target = { messageId: focusMsg, text: focusQuery, runId: focusRun, hit: hitQuery, isFromRoutine };
    const clear = () => isShown() && last === key && chat.surroundings.setParameters(NO_FOCUS);
    void focusMessage(chat, target).then(() => afterDelay(chat, SETTLE_MS, clear));
  };
  const stop = chat.parameters.subscribe(look);
  look();
  return () => {
    stop();
    stopFocus(chat);
    const { timers } = searchesOf(chat);
    for (const timer of timers) clearTimeout(timer);
    timers.clear();
  };
}
