import { inlineFmt } from '@/i18n/inlineCopy';

export const LOST_FILES_COPY = {
  en: { lost: (names: string) => inlineFmt('No longer on this phone: {{0}}', [names]) },
  'zh-CN': { lost: (names: string) => `已不在此手机上：${names}` },
  'zh-TW': { lost: (names: string) => `已不在此手機上：${names}` },
};
