import type { LocalToolConfirm } from '@/conversations/turns/localToolConfirms';
import { type TextKey, t } from '@/i18n/translation';
import { oneLine } from '@/lib/oneLine';
import { record, text } from '@/lib/readers';
import { asAgreed } from '@/render/AgreedText';

/** "always" holds for the chat, or for every action of the kind. */
export type Decision = 'once' | 'always' | 'deny';
export type Choice = { label: TextKey; decision: Decision; primary?: boolean; destructive?: boolean };

const TITLES = new Map<string, TextKey>([
  ['run', 'chat.localConfirmRun'],
  ['read', 'chat.localConfirmRead'],
  ['list', 'chat.localConfirmList'],
  ['write', 'chat.localConfirmWrite'],
  ['edit', 'chat.localConfirmEdit'],
  ['patch', 'chat.localConfirmPatch'],
  ['mcp', 'chat.localConfirmMcp'],
  ['computer', 'chat.localConfirmComputer'],
  ['delete', 'chat.localConfirmDelete'],
]);

const CATEGORIES = new Map<string, TextKey>([
  ['delete', 'autoReview.categories.delete'],
  ['legal', 'autoReview.categories.legal'],
  ['permissions', 'autoReview.categories.permissions'],
  ['production', 'autoReview.categories.production'],
  ['publish', 'autoReview.categories.publish'],
  ['purchase', 'autoReview.categories.purchase'],
  ['send_message', 'autoReview.categories.send_message'],
]);

export const textOfCategory = (category: string | undefined) => CATEGORIES.get(category ?? '');

/** What kind of thing it is, in our words. The title may be the assistant's own, and "always" holds for the kind. */
export function meaningOf({ kind, category }: LocalToolConfirm): string {
  const known = TITLES.get(kind) ?? textOfCategory(category);
  return known ? t(known) : '';
}

const ownTitle = ({ title }: LocalToolConfirm) => oneLine(asAgreed(title)) || t('browserConfirm.title');

/** What the assistant wants. Kinds that we don't know bring a title of their own. */
export const titleOf = (confirm: LocalToolConfirm): string =>
  TITLES.has(confirm.kind) ? meaningOf(confirm) : ownTitle(confirm);

/** Bots say it in their own words. */
export const titleInChat = (confirm: LocalToolConfirm): string =>
  confirm.title ? ownTitle(confirm) : titleOf(confirm);

/** A long title would push what it is about, or the answers, off the screen: it stands among what scrolls. */
export const headingOf = (title: string): string => (title.length > 150 ? t('browserConfirm.title') : title);

const deny: Choice = { label: 'chat.localDeny', decision: 'deny' };
const once: Choice = { label: 'chat.localAllowOnce', decision: 'once', primary: true };

/** The answers that a kind allows: a whole screen is handed over for the chat or not at all, deleting only once. */
export function choicesFor(kind: string): readonly Choice[] {
  switch (kind) {
    case 'action':
      return [
        { label: 'autoReview.once', decision: 'once', primary: true },
        { label: 'autoReview.allow', decision: 'always' },
        { label: 'autoReview.deny', decision: 'deny' },
      ];
    case 'computer':
      return [{ label: 'chat.localConfirmComputerAllowSession', decision: 'always', primary: true }, deny];
    case 'delete':
      return [{ label: 'chat.localAllowDelete', decision: 'once', primary: true, destructive: true }, deny];
    default:
      return [once, { label: 'chat.localAllowSession', decision: 'always' }, deny];
  }
}

const readDraft = record({}, { to: text, subject: text, body: text });

/** Mailboxes don't tell capital letters from others, and an "I" passes for an "l". */
const withSmallLetters = (recipients: string) =>
  recipients.replace(/[^\s<>"(),;]+@[^\s<>"(),;]+/g, (address) => address.toLowerCase());

/** A message that goes out once the user agrees. */
export function draftOf(confirm: LocalToolConfirm) {
  const draft = readDraft(confirm.draft);
  if (!draft?.to && !draft?.subject && !draft?.body) return undefined;
  return { ...draft, to: withSmallLetters(draft.to ?? '') };
}

/** The answers below a question of a bot, which stands among its messages. */
export function choicesInChat(confirm: LocalToolConfirm): readonly Choice[] {
  if (draftOf(confirm)) {
    return [
      { label: 'botInbox.send', decision: 'once', primary: true },
      { label: 'botInbox.discard', decision: 'deny' },
    ];
  }
  const isNarrow = confirm.kind === 'computer' || confirm.kind === 'delete';
  return choicesFor(isNarrow ? confirm.kind : 'action');
}
