/*
 * Picks the share panel's texts by the language that the translation hook reports during
 * rendering.
 */
import { useTranslation } from '@/i18n/translation';
import type { SharePanelTexts } from './panelCopy';
import { sharePanelT } from './shareTexts';

export const usePanelTexts = (): SharePanelTexts => sharePanelT(useTranslation().i18n.language);
