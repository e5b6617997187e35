import type { LocalToolConfirm } from '@/conversations/approvals/pendingApprovals';
import type { TextKey } from '@/i18n/translation';

/** "always" allows all later actions in the chat, or all later actions of this kind. */
export type Decision = 'once' | 'always' | 'deny';
type Choice = { label: TextKey; decision: Decision; primary?: boolean; destructive?: boolean };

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

const CATEGORIES = new Map<string | null | undefined, TextKey>([
  ['delete', 'autoReview.categories.delete'],
  ['legal', 'autoReview.categories.legal'],
  ['permissions', 'autoReview.categories.permissions'],
  ['production', 'autoReview.categories.production'],
  ['publish', 'autoReview.categories.publish'],
  ['purchase', 'autoReview.categories.purchase'],
  ['send_message', 'autoReview.categories.send_message'],
]);

export const titleOfKind = (kind: string) => TITLES.get(kind);
export const textOfCategory = (category: string | null | undefined) => CATEGORIES.get(category);

const DENY: Choice = { label: 'chat.localDeny', decision: 'deny' };

const ACTION_CHOICES: readonly Choice[] = [
  { label: 'autoReview.once', decision: 'once', primary: true },
  { label: 'autoReview.allow', decision: 'always' },
  { label: 'autoReview.deny', decision: 'deny' },
];

export function choicesFor({ kind }: LocalToolConfirm): readonly Choice[] {
  switch (kind) {
    case 'action':
      return ACTION_CHOICES;
    case 'computer':
      return [{ label: 'chat.localConfirmComputerAllowSession', decision: 'always', primary: true }, DENY];
    case 'delete':
      return [{ label: 'chat.localAllowDelete', decision: 'once', primary: true, destructive: true }, DENY];
    default:
      return [
        { label: 'chat.localAllowOnce', decision: 'once', primary: true },
        { label: 'chat.localAllowSession', decision: 'always' },
        DENY,
      ];
  }
}

/** Choices for `ApprovalCard`, which also offers drafts of e-mails and the like. */
export function choicesInChat(approval: LocalToolConfirm): readonly Choice[] {
  if (approval.draft) {
    return [
      { label: 'botInbox.send', decision: 'once', primary: true },
      { label: 'botInbox.discard', decision: 'deny' },
    ];
  }
  return ['computer', 'delete'].includes(approval.kind) ? choicesFor(approval) : ACTION_CHOICES;
}
