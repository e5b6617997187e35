import type { ContentLanguage } from '@/i18n/languages';

/** The voice server sends its messages in simplified Chinese and English together: "… / …". */
export function inOneLanguage(message: string, language: ContentLanguage): string {
  const parts = message.split(' / ');
  return (parts.length === 2 && parts[language === 'en' ? 1 : 0]?.trim()) || message;
}
