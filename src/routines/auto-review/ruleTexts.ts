import { textOfCategory } from '@/approvals/approvalChoices';
import type { Translate } from '@/i18n/translation';
import type { ApprovalRule } from './useApprovalRules';

/**
 * The server may send categories that this version of the app doesn't know; their names are returned
 * unchanged.
 */
export function categoryText(category: string | null | undefined, t: Translate): string {
  const textKey = textOfCategory(category ?? undefined);
  return textKey ? t(textKey) : (category ?? '');
}

export const effectText = (effect: ApprovalRule['effect'], t: Translate) =>
  t(effect === 'allow' ? 'autoReview.allow' : 'autoReview.require');
