import { replaceText } from '@/chat/draft/composerText';
import { chatWriting, draftName } from '@/chat/draft/draftNames';
import { returnToComposer } from '@/chat/draft/returnToComposer';
import type { OpenChat } from '@/chat/openChat';
import { isIncognito } from '@/chat/outbox/chatOutbox';
import { send } from '@/chat/sending/send';
import { isNewChat } from '@/chat/state/chatIdentity';
import {
  type KeptTake,
  keepComposerDraft,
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
function leaveTake(userId: string, name: string, take: KeptTake) {
  const open = chatWriting(userId, name);
  if (open) return open.keptTake.set(keptBehind(open.keptTake.get(), take));
  const draft = readKeptDraft(userId, name);
  keepComposerDraft(userId, name, { ...(draft ?? emptyDraft()), take: keptBehind(draft?.take, take) });
}

export function keepTake(chat: OpenChat, take: KeptTake) {
  if (chat.mounted) chat.keptTake.set(keptBehind(chat.keptTake.get(), take));
  else if (isIncognito(chat)) removeFile(take.uri).catch(() => {});
  else leaveTake(chat.user.id, draftName(chat), take);
}

export function noteChatRecording(chat: OpenChat, uri: string) {
  const [id, name] = [chat.conversationId.get(), draftName(chat)];
  return noteRecording(chat.user.id, name, uri, name === id || isNewChat(chat) ? null : id);
}

/** Adds transcribed words to the draft, and sends them only if the draft hasn't changed since the recording. */
export function takeWords(chat: OpenChat, words: string, base: string, release: TakeRelease | null) {
  const { text: draft } = chat.draft.get();
  if (!chat.mounted) {
    void returnToComposer(chat, chat.conversationId.get(), { ...emptyDraft(), text: words });
    return;
  }
  replaceText(chat, withWords(draft, words));
  if (release === 'send' && draft === base) void send(chat);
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
