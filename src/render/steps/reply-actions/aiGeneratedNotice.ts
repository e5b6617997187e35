import { inlineCopy } from '@/i18n/inlineCopy';
import type { ContentLanguage } from '@/i18n/languages';
import { getLanguage } from '@/i18n/translation';

const NOTICES: Readonly<Record<ContentLanguage, string>> = inlineCopy({
  en: 'Replies are AI-generated. Check important information.',
  'zh-CN': '内容由 AI 生成，请仔细甄别',
  'zh-TW': '內容由 AI 生成，請仔細甄別',
});

export const aiGeneratedNotice = (): string => NOTICES[getLanguage()];
