import type { LocalToolConfirm } from '@/conversations/turns/localToolConfirms';
import { type TextKey, t } from '@/i18n/translation';
import { isRecord } from '@/lib/isRecord';
import { oneLine } from '@/lib/oneLine';

/** "always" holds for the chat, or for every action of the kind. */
export type Decision = 'once' | 'always' | 'deny';
export type Choice = { label: TextKey; decision: Decision; primary?: boolean; destructive?: boolean };

/** What the assistant does on a computer. */
const KINDS = new Map<string, TextKey>([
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

/** What it does elsewhere: its name among the rules, and as a question. */
const CATEGORIES = new Map<string, { name: TextKey; asked: TextKey }>([
  ['delete', { name: 'autoReview.categories.delete', asked: 'chat.localConfirmOverwrite' }],
  ['legal', { name: 'autoReview.categories.legal', asked: 'chat.localConfirmLegal' }],
  ['permissions', { name: 'autoReview.categories.permissions', asked: 'chat.localConfirmPermissions' }],
  ['production', { name: 'autoReview.categories.production', asked: 'chat.localConfirmProduction' }],
  ['publish', { name: 'autoReview.categories.publish', asked: 'chat.localConfirmPublish' }],
  ['purchase', { name: 'autoReview.categories.purchase', asked: 'chat.localConfirmPay' }],
  ['send_message', { name: 'autoReview.categories.send_message', asked: 'chat.localConfirmSend' }],
]);

export const textOfCategory = (category: string | undefined) => CATEGORIES.get(category ?? '')?.name;

/**
 * What the assistant wants, always in our words: its own could turn the answers around. Who reads "Cancel this
 * payment?" above "Allow once" would pay.
 */
export function titleOf(confirm: LocalToolConfirm): string {
  const { kind, category = '' } = confirm;
  const asked = KINDS.get(kind) ?? CATEGORIES.get(category)?.asked;
  const isSent = category !== 'publish' && draftOf(confirm) !== undefined;
  const all = new Set([...(asked ? [asked] : []), ...(isSent ? ['chat.localConfirmSend' as const] : [])]);
  return [...all].map((key) => t(key)).join(' · ') || t('chat.localConfirmAction');
}

/** The heading says what the rest is: a command, a path, a change. Of all else, the assistant words what it does. */
export const speaksForItself = ({ kind }: LocalToolConfirm): boolean =>
  KINDS.has(kind) && kind !== 'computer';

/** What the assistant says of it. On a computer, what it does speaks for itself; only bots say more. */
export const wordsOf = ({ kind, title }: LocalToolConfirm, inChat: boolean): string =>
  inChat || !KINDS.has(kind) ? title.trim() : '';

const deny: Choice = { label: 'chat.localDeny', decision: 'deny' };
const once: Choice = { label: 'chat.localAllowOnce', decision: 'once', primary: true };

/** Nobody could say what would be allowed from now on with an action that is of no kind we know. */
const choicesForAction = ({ kind, category }: LocalToolConfirm): readonly Choice[] => [
  { label: 'autoReview.once', decision: 'once', primary: true },
  ...(KINDS.has(kind) || textOfCategory(category)
    ? [{ label: 'autoReview.allow', decision: 'always' } as const]
    : []),
  { label: 'autoReview.deny', decision: 'deny' },
];

/** The answers that a kind allows: a whole screen is handed over for the chat or not at all, deleting only once. */
export function choicesFor(confirm: LocalToolConfirm): readonly Choice[] {
  switch (confirm.kind) {
    case 'action':
      return choicesForAction(confirm);
    case 'computer':
      return [{ label: 'chat.localConfirmComputerAllowSession', decision: 'always', primary: true }, deny];
    case 'delete':
      return [{ label: 'chat.localAllowDelete', decision: 'once', primary: true, destructive: true }, deny];
    default:
      return [once, { label: 'chat.localAllowSession', decision: 'always' }, deny];
  }
}

/** What says which file a record means, unlike its size or kind: "file_path", "url" and the like. */
const OF_FILE = /(?:name|mail|address|phone|number|path|file|ur[il])$/i;
/** Two people may share all but one of them, whatever that is called: "handle", "id". */
const OF_PERSON = /^/;

/** All of it: a file may be called something else than what it is. A name that its path ends with says nothing new. */
function tellingOf(record: Record<string, unknown>, telling: RegExp): string {
  const said = Object.keys(record)
    .filter((key) => telling.test(key))
    .map((key) => oneLine(linesOf(record[key], telling)));
  const different = [...new Set(said)].filter(Boolean);
  return different.filter((text) => !different.some((other) => other.endsWith(`/${text}`))).join(' ');
}

/** One a line: what comes may be a text, a list, or records. */
function linesOf(value: unknown, telling = OF_FILE): string {
  if (Array.isArray(value)) {
    return value
      .map((one) => linesOf(one, telling))
      .filter(Boolean)
      .join('\n');
  }
  if (isRecord(value)) return tellingOf(value, telling) || JSON.stringify(value);
  return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
}

const recipientsOf = (value: unknown) => linesOf(value, OF_PERSON);

/** All of a message that goes out once the user agrees. */
export function draftOf({ draft }: LocalToolConfirm) {
  if (!isRecord(draft)) return undefined;
  const { to, cc, bcc, reply_to, subject, body, attachments } = draft;
  const message = {
    to: recipientsOf(to),
    cc: recipientsOf(cc),
    bcc: recipientsOf(bcc),
    replyTo: recipientsOf(reply_to),
    subject: linesOf(subject),
    body: linesOf(body),
    attachments: linesOf(attachments),
  };
  return Object.values(message).some(Boolean) ? message : undefined;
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
  return isNarrow ? choicesFor(confirm) : choicesForAction(confirm);
}

/** All that would be allowed from now on, where that is one of the answers. */
export function coveredLater({ category }: LocalToolConfirm, choices: readonly Choice[]): string {
  const always = choices.find(({ decision }) => decision === 'always');
  if (!always) return '';
  const name = always.label === 'autoReview.allow' && textOfCategory(category);
  return name
    ? t('autoReview.allowCovers', { category: t(name) })
    : t('chat.localAllowCovers', { answer: t(always.label) });
}
