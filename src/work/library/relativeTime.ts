import { dayName, daysSince } from '@/conversations/timeLabels';
import { copyLang, type UiLanguage } from '@/i18n/languages';

const MINUTE_MS = 60_000;

const WORDS = {
  en: { now: 'Just now', minutes: 'm ago', hours: 'h ago', yesterday: 'Yesterday' },
  'zh-CN': { now: '刚刚', minutes: ' 分钟前', hours: ' 小时前', yesterday: '昨天' },
  'zh-TW': { now: '剛剛', minutes: ' 分鐘前', hours: ' 小時前', yesterday: '昨天' },
};

/** How long ago something was, as short as rows need it; "" without a time. */
export function relTime(time: number, language: UiLanguage): string {
  if (!time) return '';
  const words = WORDS[copyLang(language)];
  const minutes = Math.floor((Date.now() - time) / MINUTE_MS);
  if (minutes < 1) return words.now;
  if (minutes < 60) return minutes + words.minutes;
  const date = new Date(time);
  const days = daysSince(date);
  if (days <= 0) return Math.floor(minutes / 60) + words.hours;
  return days === 1 ? words.yesterday : dayName(date, language);
}
