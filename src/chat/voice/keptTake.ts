import { replaceText } from '@/chat/draft/composerText';
import { chatHoldingDraft, draftName } from '@/chat/draft/draftNames';
import { returnToComposer } from '@/chat/draft/returnToComposer';
import type { OpenChat } from '@/chat/openChat';
import { isIncognito } from '@/chat/outbox/chatOutbox';
import { send } from '@/chat/sending/send';
import { isNewChat } from '@/chat/state/chatIdentity';
import {
  type KeptTake,
  keepComposerDraft,
  noteRecording,
  readStoredDraft,
} from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';
import { withEarlierTake } from '@/composer/drafts/keptTakes';
import { deleteKeptTake, transcribeKeptTake } from '@/composer/kept-takes/transcribeKeptTake';
import { t } from '@/i18n/translation';
import { removeFile } from '@/platform/files/fileSystem';
import { appendWords, type TakeRelease } from '@/voice/capture/takeRules';

/**
 * The recording that waits beside the chat's draft. After the user has left the chat, it belongs to another
 * screen that has the same draft open, or else to the stored draft.
 */
function keptTakeOf(chat: OpenChat) {
  const { user } = chat;
  const shown = () => (chat.mounted || isIncognito(chat) ? chat : chatHoldingDraft(user.id, draftName(chat)));
  const stored = () => readStoredDraft(user.id, draftName(chat));
  return {
    get() {
      const open = shown();
      return open ? open.keptTake.get() : (stored()?.take ?? null);
    },
    set(take: KeptTake | null) {
      const open = shown();
      if (open) open.keptTake.set(take);
      else keepComposerDraft(user.id, draftName(chat), { ...(stored() ?? emptyDraft()), take });
    },
  };
}

export function keepTake(chat: OpenChat, take: KeptTake) {
  if (!chat.mounted && isIncognito(chat)) return void removeFile(take.uri).catch(() => {});
  const kept = keptTakeOf(chat);
  kept.set(withEarlierTake(kept.get(), take));
}

export function noteChatRecording(chat: OpenChat, uri: string) {
  const [id, name] = [chat.conversationId.get(), draftName(chat)];
  return noteRecording(chat.user.id, name, uri, name === id || isNewChat(chat) ? null : id);
}

/** Adds transcribed words to the draft, and sends them only if the draft hasn't changed since the recording. */
export function addSpokenText(
  chat: OpenChat,
  words: string,
  textBefore: string,
  release: TakeRelease | null,
) {
  const { text: draft } = chat.draft.get();
  if (!chat.mounted) {
    void returnToComposer(chat, chat.conversationId.get(), { ...emptyDraft(), text: words });
    return;
  }
  replaceText(chat, appendWords(draft, words));
  if (release === 'send' && draft === textBefore) void send(chat);
}

export const dropKeptTake = ({ keptTake }: OpenChat) => deleteKeptTake(keptTake);

/** Requests the text of a kept recording again. */
export async function retryVoiceTake(chat: OpenChat): Promise<void> {
  const { keptTake, retakeBusy } = chat;
  const take = keptTake.get();
  if (!take || retakeBusy.get()) return;
  retakeBusy.set(true);
  const found = await transcribeKeptTake(keptTakeOf(chat), take);
  retakeBusy.set(false);
  if (!found) return;
  const { words, remaining, problem } = found;
  if (words) addSpokenText(chat, words, take.base, remaining ? 'text' : take.release);
  if (problem) chat.surroundings.toast.show(t(problem), 'error');
}
