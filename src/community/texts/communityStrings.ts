import { copyLang } from '@/i18n/languages';
import { useUiLanguage } from '@/i18n/translation';
import { COMMUNITY_TEXTS } from './communityTexts';

export type CommunityStrings = (typeof COMMUNITY_TEXTS)['en'];

export const useCommunityStrings = (): CommunityStrings => COMMUNITY_TEXTS[copyLang(useUiLanguage())];
