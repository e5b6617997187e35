/*
 * Turns a history entry into the strings that its row shows. An entry is a gift, a referral reward
 * or ordinary usage, and the helpers test for these in turn to pick the title, the sign and the
 * status. usageRowTexts puts the results together with the formatted date and amount.
 */
import type { CreditUsageItem } from '@/api/endpoints/account/usage';
import { type DateFields, dateFormatter } from '@/i18n/dateFormatters';
import type { UiLanguage } from '@/i18n/languages';
import type { TextKey, Translate } from '@/i18n/translation';
import { joinWithDots } from '@/lib/joinWithDots';
import { parseTs } from '@/lib/timestamps';
import { answerUnit, formatCreditCost, groupedAmount } from '@/usage/credits/creditAmounts';

/**
 * A Map has no inherited keys, so an unknown category, even one called "toString", finds nothing
 * and gets the title for other usage.
 */
const CATEGORIES = new Map<string, TextKey>([
  ['chat', 'billing.usageChat'],
  ['image', 'billing.usageImage'],
  ['app_build_create', 'billing.usageAppBuildCreate'],
  ['app_build_edit', 'billing.usageAppBuildEdit'],
  ['file_build_create', 'billing.usageFileBuildCreate'],
  ['file_build_edit', 'billing.usageFileBuildEdit'],
  ['app_llm', 'billing.usageAppLlm'],
  ['app_tts', 'billing.usageAppTts'],
  ['data_source', 'billing.usageDataSource'],
]);

const GIFTS = {
  sent: 'usage.gift_sent',
  received: 'usage.gift_received',
  returned: 'usage.gift_returned',
} as const;

const TIME: DateFields = { month: 'short', day: 'numeric', hour: '2-digit', minute: '2-digit' };
const MINUS = '−';

/**
 * A gift takes precedence over a referral, and a referral over the category. A gift without a
 * direction is titled as received, and the grant title is used only for received gifts.
 */
function titleKey({ gift, referral, category }: CreditUsageItem): TextKey {
  if (gift) {
    const direction = gift.direction ?? 'received';
    return gift.grant && direction === 'received' ? 'usage.gift_grant' : GIFTS[direction];
  }
  return referral ? 'usage.referral_reward' : (CATEGORIES.get(category ?? '') ?? 'billing.usageOther');
}

/** "" for a received gift that isn't claimed: its credits don't count yet. */
function signOf({ gift, referral }: CreditUsageItem): string {
  // Usage and sent gifts are subtracted, and rewards and returned gifts are added. A received gift
  // gets its plus only once its status is "claimed".
  if (referral) return '+';
  if (!gift || gift.direction === 'sent') return MINUS;
  return gift.direction === 'returned' || gift.status === 'claimed' ? '+' : '';
}

function giftStatus({ gift }: CreditUsageItem, t: Translate): string {
  // Only a received gift that isn't claimed has a status to tell: cancelled, or pending for
  // whatever else the server sends.
  if (gift?.direction !== 'received' || gift.status === 'claimed') return '';
  return t(gift.status === 'cancelled' ? 'gifts.cancelled' : 'gifts.pending');
}

export function usageRowTexts(item: CreditUsageItem, t: Translate, language: UiLanguage) {
  const { gift, credits, created_at, title } = item;
  const time = parseTs(created_at);
  const date = time ? dateFormatter(language, TIME)?.format(time) : '';
  // A gift shows its own amount, and other entries show the cost from `credits`.
  const amount = gift
    ? groupedAmount(gift.amount, language)
    : formatCreditCost(credits, language, answerUnit(item));
  // `amount` is still without its sign here, which the comparison with "1" for the unit relies on.
  // The count of 1 or 2 only selects the plural form: 350 credits pass 2, so the unit's text must
  // not print the count.
  return {
    title: t(titleKey(item)),
    subject: title ?? '',
    dateAndStatus: joinWithDots(date, giftStatus(item, t)),
    amount: signOf(item) + amount,
    // Singular or plural follows the rounded amount, as shown.
    unit: gift?.asset === 'api' ? t('gifts.api') : t('gifts.credits', { count: amount === '1' ? 1 : 2 }),
  };
}
