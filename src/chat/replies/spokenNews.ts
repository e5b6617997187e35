/*
 * Announces to screen readers when a reply starts or ends and when files are attached, but only
 * while the chat's screen is focused. News from an unfocused chat is dropped, not kept for later.
 * What is already running or attached when `speakNews` is called stays silent, and the function it
 * returns ends both subscriptions.
 */
import type { OpenChat } from '@/chat/openChat';
import { rowById } from '@/chat/state/rowChanges';
import { isLive, onLiveChange } from '@/chat/state/run';
import { t } from '@/i18n/translation';
import { copyNow } from '@/i18n/useCopy';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { announce } from '@/platform/screen/announce';
import { problemText } from './replyProblems';

const COPY = {
  en: { finished: 'Reply finished', attached: 'Attached' },
  'zh-CN': { finished: '回复完成', attached: '已添加附件' },
  'zh-TW': { finished: '回覆完成', attached: '已加入附件' },
};

/** A reply that continues within this time, as after a lost connection, hasn't ended. */
const ENDED_MS = 400;

export function speakNews(chat: OpenChat): () => void {
  return combineUnsubscribes(speakReplies(chat), speakAttachments(chat));
}

const say = (chat: OpenChat, text: string) => {
  if (chat.screenFocused.get()) announce(text);
};

function speakReplies(chat: OpenChat): () => void {
  const question = () => chat.chatRows.get().findLast(({ role }) => role === 'user')?.id;
  let isRunning = isLive(chat);
  let asked = question();
  let ending: ReturnType<typeof setTimeout> | undefined;

  const stop = onLiveChange(chat, () => {
    clearTimeout(ending);
    if (!isLive(chat)) {
      // `isRunning` stays true during the wait. A reply that is live again after 300 ms cancels
      // the timer and nothing is said; after 500 ms, both its end and a new start are announced.
      ending = setTimeout(() => {
        isRunning = false;
        say(chat, endOf(chat, asked));
      }, ENDED_MS);
      return;
    }
    asked = question();
    if (isRunning) return;
    isRunning = true;
    say(chat, t('drawer.replying'));
  });
  return () => {
    clearTimeout(ending);
    stop();
  };
}

function endOf(chat: OpenChat, asked: string | undefined): string {
  const rows = chat.chatRows.get();
  // Checked first: without the row of the question, the last row belongs to something older and
  // would wrongly be reported as a finished reply.
  if (asked && !rowById(rows, asked)) return t('chat.queueFailed');
  if (chat.run.get().stopped) return t('chat.userStopped');
  const last = rows.at(-1);
  return last?.errored ? problemText(last, t) : copyNow(COPY).finished;
}

function speakAttachments(chat: OpenChat): () => void {
  let known = chat.draft.get().files;
  return chat.draft.subscribe(() => {
    const { files } = chat.draft.get();
    // Files are compared by `uri`, so other changes to the draft say nothing. A file that is
    // removed and added again is announced again.
    const added = files.filter(({ uri }) => !known.some((file) => file.uri === uri));
    known = files;
    if (added.length) say(chat, `${copyNow(COPY).attached}: ${added.map(({ name }) => name).join(', ')}`);
  });
}
