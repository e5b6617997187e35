import { copyLang } from '@/i18n/languages';

/** The voice service only knows English and the two forms of Chinese. */
export const voiceCallLang = copyLang;
