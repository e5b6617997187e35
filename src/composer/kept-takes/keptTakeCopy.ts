import { inlineFmt } from '@/i18n/inlineCopy';

export const KEPT_TAKE_COPY = {
  en: { recorded: (time: string) => inlineFmt('Recorded {{0}}', [time]), toText: 'To text' },
  'zh-CN': { recorded: (time: string) => `已录 ${time}`, toText: '转文字' },
  'zh-TW': { recorded: (time: string) => `已錄 ${time}`, toText: '轉文字' },
};
