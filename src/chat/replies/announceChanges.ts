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
const END_DELAY_MS = 400;

/** Tells users of a screen reader what happens without a tap. */
export function announceChanges(chat: OpenChat): () => void {
  return combineUnsubscribes(announceReplies(chat), announceAttachments(chat));
}

const say = (chat: OpenChat, text: string) => {
  if (chat.screenFocused.get()) announce(text);
};

function announceReplies(chat: OpenChat): () => void {
  const newestQuestionId = () => chat.chatRows.get().findLast(({ role }) => role === 'user')?.id;
  let isRunning = isLive(chat);
  let questionId = newestQuestionId();
  let endTimer: ReturnType<typeof setTimeout> | undefined;

  const stop = onLiveChange(chat, () => {
    clearTimeout(endTimer);
    if (!isLive(chat)) {
      endTimer = setTimeout(() => {
        isRunning = false;
        say(chat, endText(chat, questionId));
      }, END_DELAY_MS);
      return;
    }
    questionId = newestQuestionId();
    if (isRunning) return;
    isRunning = true;
    say(chat, t('drawer.replying'));
  });
  return () => {
    clearTimeout(endTimer);
    stop();
  };
}

function endText(chat: OpenChat, questionId: string | undefined): string {
  const rows = chat.chatRows.get();
  // A question that couldn't be sent is no longer in the transcript.
  if (questionId && !rowById(rows, questionId)) return t('chat.queueFailed');
  if (chat.run.get().stopped) return t('chat.userStopped');
  const last = rows.at(-1);
  return last?.errored ? problemText(last, t) : copyNow(COPY).finished;
}

function announceAttachments(chat: OpenChat): () => void {
  let known = chat.draft.get().files;
  return chat.draft.subscribe(() => {
    const { files } = chat.draft.get();
    const added = files.filter(({ uri }) => !known.some((file) => file.uri === uri));
    known = files;
    if (added.length) say(chat, `${copyNow(COPY).attached}: ${added.map(({ name }) => name).join(', ')}`);
  });
}
