import { replaceText } from '@/chat/composer-bar/composerText';
import { keepLateDraft, writesNewDraft } from '@/chat/composer-bar/keepDraft';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/opening/chatIdentity';
import { keptPerChat } from '@/chat/opening/keptPerChat';
import { shownChats } from '@/chat/opening/shownChats';
import { send } from '@/chat/sending/send';
import { getUiLanguage, t } from '@/i18n/translation';
import { removeFile } from '@/platform/files/fileSystem';
import { wordsOfTake } from '@/voice/capture/takeFiles';
import { type TakeRelease, withWords } from '@/voice/capture/takeRules';
import type { KeptTake } from './voiceState';

const keepInChat = keptPerChat(({ keptTake }) => keptTake);
/** By user: of a chat that is gone. The next new one takes it over. */
const passedOn = new Map<string, KeptTake>();

/** A recording whose words could not be found yet waits for the next visit, too. */
export function keepVoiceTake(chat: OpenChat): (() => void) | undefined {
  const take = passedOn.get(chat.user.id);
  if (take && isNewChat(chat) && !chat.keptTake.get()) {
    passedOn.delete(chat.user.id);
    chat.keptTake.set(take);
  }
  return keepInChat(chat);
}

/** That of a chat that is not on screen. */
export const takeLeftTake = keepInChat.take;

export function takeAway({ keptTake }: OpenChat): KeptTake | null {
  const take = keptTake.get();
  keptTake.set(null);
  return take;
}

/** Its words stand in a new chat some day. They don't go out by themselves: it was another talk. */
export function passTakeOn(userId: string, take: KeptTake | null) {
  if (!take) return;
  const next = { ...take, release: 'text' } as const;
  const open = shownChats().findLast(
    (chat) => chat.user.id === userId && !chat.isGone && writesNewDraft(chat) && !chat.keptTake.get(),
  );
  if (open) open.keptTake.set(next);
  else passedOn.set(userId, next);
}

/**
 * Puts what was said behind what stands in the composer by now. It goes out by itself only where nobody wrote on in
 * the meantime: the message would not be the one that was meant.
 */
export function takeWords(chat: OpenChat, words: string, base: string, release: TakeRelease | null) {
  const { text: draft } = chat.draft.get();
  replaceText(chat, withWords(draft, words));
  // The chat was left meanwhile: they wait for the next visit.
  if (!chat.mounted) keepLateDraft(chat, draft);
  else if (release === 'send' && draft === base) void send(chat);
}

/** The user wants it no longer. */
export function dropKeptTake({ keptTake }: OpenChat) {
  const kept = keptTake.get();
  keptTake.set(null);
  if (kept) removeFile(kept.uri).catch(() => {});
}

/** Looks for the words of the kept recording once more. */
export async function retryVoiceTake(chat: OpenChat): Promise<void> {
  const kept = chat.keptTake.get();
  if (!kept || chat.retakeBusy.get()) return;
  chat.retakeBusy.set(true);
  const { text, outcome } = await wordsOfTake(kept.uri, getUiLanguage());
  chat.retakeBusy.set(false);
  // Deleted, or spoken anew, in the meantime.
  if (chat.keptTake.get() !== kept) return;
  const { toast } = chat.surroundings;
  if (outcome === 'failed') return toast.show(t('capture.voiceRetryHint'), 'error');
  chat.keptTake.set(null);
  if (outcome === 'silent') toast.show(t('capture.voiceNoSpeech'), 'error');
  else takeWords(chat, text, kept.base, kept.release);
}
