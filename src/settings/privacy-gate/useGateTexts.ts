import { copyLang } from '@/i18n/languages';
import { useUiLanguage } from '@/i18n/translation';
import { GATE_TEXTS } from './gateTexts';

export const useGateTexts = () => GATE_TEXTS[copyLang(useUiLanguage())];
