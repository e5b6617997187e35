import type { UiLanguage } from './languages';

const UNITS: Readonly<Record<UiLanguage, readonly [string, string, string]>> = {
  en: ['h', 'm', 's'],
  'zh-CN': [' 小时', ' 分', ' 秒'],
  'zh-TW': [' 小時', ' 分', ' 秒'],
  ja: ['時間', '分', '秒'],
  ko: ['시간', '분', '초'],
  es: [' h', ' min', ' s'],
  'pt-BR': [' h', ' min', ' s'],
  id: [' jam', ' mnt', ' dtk'],
  vi: [' giờ', ' phút', ' giây'],
};

/** "2h 5m", "5m 3s" or "3s". */
export function formatElapsed(elapsedSeconds: number | null | undefined, language: UiLanguage): string {
  const total = Math.max(0, Math.floor(elapsedSeconds || 0));
  const [hours, minutes, seconds] = [Math.floor(total / 3600), Math.floor(total / 60) % 60, total % 60];
  const [h, m, s] = UNITS[language];
  if (hours) return `${hours}${h} ${minutes}${m}`;
  return minutes ? `${minutes}${m} ${seconds}${s}` : `${seconds}${s}`;
}
