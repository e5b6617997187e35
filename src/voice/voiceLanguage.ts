import { copyLang } from '@/i18n/languages';

/** The voice service only knows these three languages. */
export const voiceCallLang = copyLang;
