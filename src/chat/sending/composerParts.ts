import type { OutboxRow } from '@/cache/outbox/outboxRow';
import type { OpenChat } from '@/chat/openChat';
import { draftsWritten, keepComposerDraft, readComposerDraft } from '@/composer/input/composerDrafts';
import { nextId } from '@/conversations/transcript/localIds';

/** Something stands in the composer that a message coming back would overwrite. */
export const hasDraft = (chat: OpenChat): boolean =>
  chat.composerText.get().trim() !== '' ||
  chat.pickedFiles.get().length > 0 ||
  chat.mentionChips.get().length > 0 ||
  chat.mentionBots.get().length > 0 ||
  [chat.replyQuote, chat.pendingApp, chat.scenarioChip, chat.skillChip].some((part) => part.get() !== null);

export function clearComposer(chat: OpenChat) {
  // Some keyboards put the text that was sent in once more.
  chat.sentEcho = { text: chat.composerText.get(), at: Date.now() };
  chat.composerText.set('');
  chat.pickedFiles.set([]);
  chat.replyQuote.set(null);
  chat.pendingApp.set(null);
  chat.scenarioChip.set(null);
  chat.mentionChips.set([]);
  chat.mentionBots.set([]);
  chat.skillChip.set(null);
  chat.nextMessageId = nextId('u');
}

/** Puts a whole message into the composer, in the place of what stands there. */
export function fillComposer(chat: OpenChat, message: OutboxRow) {
  chat.composerText.set(message.text);
  chat.pickedFiles.set(message.files);
  chat.replyQuote.set(message.replyTo);
  chat.pendingApp.set(message.pendingApp);
  chat.scenarioChip.set(message.scenario);
  chat.mentionChips.set(message.mentionChips);
  chat.mentionBots.set(message.mentionBots);
  chat.skillChip.set(message.skill);
}

/** Text that comes back stands below what was written meanwhile. */
const joined = (written: string, text: string, gap: string) =>
  written.trim() && text ? written.trimEnd() + gap + text : text || written;

/** Brings the chips of a message back, beside those that the user has chosen since. */
export function restoreQueuedChips(chat: OpenChat, { scenario, skill, mentionChips }: OutboxRow) {
  if (!chat.scenarioChip.get()) chat.scenarioChip.set(scenario);
  if (!chat.skillChip.get() && skill?.id) chat.skillChip.set(skill);
  const chosen = chat.mentionChips.get();
  const lacking = mentionChips.filter(({ id }) => id && !chosen.some((chip) => chip.id === id));
  if (lacking.length) chat.mentionChips.set([...chosen, ...lacking]);
}

/** Adds a message that was taken back to what stands in the composer. */
function addToComposer(chat: OpenChat, message: OutboxRow, gap: string) {
  chat.composerText.set(joined(chat.composerText.get(), message.text, gap));
  if (message.files.length) chat.pickedFiles.set([...chat.pickedFiles.get(), ...message.files]);
  if (!chat.replyQuote.get()) chat.replyQuote.set(message.replyTo);
  if (!chat.pendingApp.get()) chat.pendingApp.set(message.pendingApp);
  restoreQueuedChips(chat, message);
}

/** The same for a chat that is no longer on screen: its next visit finds the message in the composer. */
function addToKeptDraft({ user }: OpenChat, conversationId: string, message: OutboxRow, gap: string) {
  const draft = readComposerDraft(user.id, conversationId);
  keepComposerDraft(user.id, conversationId, {
    uploads: [],
    failed: [],
    ...draft,
    text: joined(draft?.text ?? '', message.text, gap),
    files: [...(draft?.files ?? []), ...message.files],
    scenario: draft?.scenario ?? message.scenario,
  });
}

/** Hands a message back to the user, wherever they are by now. `gap` parts it from what they wrote meanwhile. */
export function giveBack(chat: OpenChat, conversationId: string, message: OutboxRow, gap = '\n\n') {
  const isShown = chat.mounted && chat.conversationId.get() === conversationId;
  if (isShown) addToComposer(chat, message, gap);
  else addToKeptDraft(chat, conversationId, message, gap);
  // Nobody else has it any more.
  void draftsWritten();
}
