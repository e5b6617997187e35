import { type InlineCopyTable, inlineCopy } from '@/i18n/inlineCopy';
import type { ContentLanguage } from '@/i18n/languages';

const plan = (simplified: string, traditional: string, english: string): InlineCopyTable<string> =>
  inlineCopy({ 'zh-CN': simplified, 'zh-TW': traditional, en: english });

const PLANS = new Map([
  ['free', plan('未订阅', '未訂閱', 'No plan')],
  ['basic', plan('标准版', '標準版', 'Standard')],
  ['pro', plan('专业版', '專業版', 'Pro')],
  ['expert', plan('旗舰版', '旗艦版', 'Expert')],
  ['ultimate', plan('至尊版', '至尊版', 'Ultimate')],
]);

export const tierDisplayName = (language: ContentLanguage, tier: string, fallback: string): string =>
  PLANS.get(tier.toLowerCase())?.[language] ?? fallback;
