import { replaceText } from '@/chat/draft/composerText';
import { draftKey, keepLateDraft } from '@/chat/draft/keepDraft';
import type { OpenChat } from '@/chat/openChat';
import { isIncognito } from '@/chat/outbox/chatOutbox';
import { send } from '@/chat/sending/send';
import { isNewChat } from '@/chat/state/chatIdentity';
import { shownChats } from '@/chat/state/shownChats';
import {
  type KeptTake,
  keepComposerDraft,
  NEW_CHAT_DRAFT,
  noteRecording,
  readKeptDraft,
} from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';
import { keptBehind } from '@/composer/drafts/keptTakes';
import { dropKept, findKeptWords } from '@/composer/kept-takes/findKeptWords';
import { t } from '@/i18n/translation';
import { removeFile } from '@/platform/files/fileSystem';
import { type TakeRelease, withWords } from '@/voice/capture/takeRules';

/** Adds a recording to the open chat that has this draft, or else to the stored draft. */
function leaveTake(userId: string, key: string, take: KeptTake) {
  const isItsPlace = (chat: OpenChat) =>
    chat.user.id === userId && !chat.isGone && !isIncognito(chat) && draftKey(chat) === key;
  const open = shownChats().findLast(isItsPlace);
  if (open) return open.keptTake.set(keptBehind(open.keptTake.get(), take));
  const draft = readKeptDraft(userId, key);
  keepComposerDraft(userId, key, { ...(draft ?? emptyDraft()), take: keptBehind(draft?.take, take) });
}

export function keepTake(chat: OpenChat, take: KeptTake) {
  if (chat.mounted) chat.keptTake.set(keptBehind(chat.keptTake.get(), take));
  else if (isIncognito(chat)) removeFile(take.uri).catch(() => {});
  else leaveTake(chat.user.id, draftKey(chat), take);
}

export function noteChatRecording(chat: OpenChat, uri: string) {
  const [id, key] = [chat.conversationId.get(), draftKey(chat)];
  return noteRecording(chat.user.id, key, uri, key === id || isNewChat(chat) ? null : id);
}

export function takeAway({ keptTake }: OpenChat): KeptTake | null {
  const take = keptTake.get();
  keptTake.set(null);
  return take;
}

/** Moves a recording from a deleted chat to the next new one, where it isn't sent automatically. */
export function passTakeOn(userId: string, take: KeptTake | null | undefined) {
  if (take) leaveTake(userId, NEW_CHAT_DRAFT, { ...take, release: 'text' });
}

/** Adds transcribed words to the draft, and sends them only if the draft hasn't changed since the recording. */
export function takeWords(chat: OpenChat, words: string, base: string, release: TakeRelease | null) {
  const { text: draft } = chat.draft.get();
  replaceText(chat, withWords(draft, words));
  if (!chat.mounted) keepLateDraft(chat, draft);
  else if (release === 'send' && draft === base) void send(chat);
}

export const dropKeptTake = ({ keptTake }: OpenChat) => dropKept(keptTake);

export async function retryVoiceTake(chat: OpenChat): Promise<void> {
  const { keptTake, retakeBusy } = chat;
  const take = keptTake.get();
  if (!take || retakeBusy.get()) return;
  retakeBusy.set(true);
  const found = await findKeptWords(keptTake, take);
  retakeBusy.set(false);
  if (!found) return;
  const { words, rest, problem } = found;
  if (words) takeWords(chat, words, take.base, rest ? 'text' : take.release);
  if (problem) chat.surroundings.toast.show(t(problem), 'error');
}
