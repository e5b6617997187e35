import type { AdminUserBrief } from '@/api/endpoints/account/administration';
import { type DateFields, dateFormatter } from '@/i18n/dateFormatters';
import { copyLang, type UiLanguage } from '@/i18n/languages';
import type { Translate } from '@/i18n/translation';
import { joinWithDots } from '@/lib/joinWithDots';
import { parseTs } from '@/lib/timestamps';
import { answerUnit, formatCredits } from '@/usage/credits/creditAmounts';
import { tierDisplayName } from '@/usage/credits/planNames';

const SIGN_IN_METHODS = ['google', 'apple', 'wechat', 'phone', 'email'] as const;
const PLATFORMS = ['web', 'desktop', 'ios', 'android'] as const;

const DAY = { year: 'numeric', month: 'numeric', day: 'numeric' } as const;
const MINUTE = { ...DAY, hour: '2-digit', minute: '2-digit' } as const;

function creditsLeft(brief: AdminUserBrief, t: Translate, language: UiLanguage): string {
  if (brief.unlimited) return t('friendProfile.unlimited');
  const amount = brief.remaining_credits;
  if (amount === null || amount === undefined) return '';
  return t('friendProfile.remaining', { credits: formatCredits(amount, language, answerUnit(brief)) });
}

export type FactRow = { label: string; value: string; canCopy: boolean };

export function accountFactRows(brief: AdminUserBrief, t: Translate, language: UiLanguage): FactRow[] {
  const formatTime = (time: unknown, fields: DateFields) => {
    const date = parseTs(time);
    return date && dateFormatter(language, fields)?.format(date);
  };
  const signInMethods = (brief.sign_in ?? []).map((name) => {
    const method = SIGN_IN_METHODS.find((one) => one === name);
    return method && t(`friendProfile.via.${method}`);
  });
  const platforms = (brief.platforms ?? []).map((name) => {
    const platform = PLATFORMS.find((one) => one === name);
    return platform ? t(`friendProfile.platform.${platform}`) : name;
  });
  const tier = brief.plan || 'free';
  const rows = [
    { label: t('friendProfile.email'), value: brief.email, canCopy: true },
    { label: t('friendProfile.phone'), value: brief.phone, canCopy: true },
    { label: t('friendProfile.signIn'), value: joinWithDots(...signInMethods) },
    { label: t('friendProfile.joined'), value: formatTime(brief.created_at, DAY) },
    {
      label: t('friendProfile.plan'),
      value: joinWithDots(tierDisplayName(copyLang(language), tier, tier), creditsLeft(brief, t, language)),
    },
    {
      label: t('friendProfile.lastSeen'),
      value: joinWithDots(...platforms, formatTime(brief.last_seen_at, MINUTE)),
    },
    { label: t('friendProfile.invitedBy'), value: brief.invited_by },
  ];
  return rows.flatMap(({ value, canCopy = false, ...row }) => (value ? [{ ...row, value, canCopy }] : []));
}
