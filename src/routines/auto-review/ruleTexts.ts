import { textOfCategory } from '@/computers/approvals/approvalChoices';
import type { Translate } from '@/i18n/translation';
import type { ApprovalRule } from './useApprovalRules';

/** Servers may know kinds of actions that the app has no words for. */
export function categoryText(category: string | null | undefined, t: Translate): string {
  const known = textOfCategory(category ?? undefined);
  return known ? t(known) : (category ?? '');
}

export const effectText = (effect: ApprovalRule['effect'], t: Translate) =>
  t(effect === 'allow' ? 'autoReview.allow' : 'autoReview.require');
