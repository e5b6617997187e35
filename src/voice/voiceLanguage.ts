import { copyLang } from '@/i18n/languages';

/** What the voice service is told of a language of the interface: it speaks those that screens write out. */
export const voiceCallLang = copyLang;
