import { localizeSearchPlaceholders } from '@/api/records/searchPlaceholders';
import { shownFileName } from '@/files/shownFileName';
import { inlineCopy } from '@/i18n/inlineCopy';
import { copyLang, type UiLanguage } from '@/i18n/languages';
import { getUiLanguage } from '@/i18n/translation';
import { isRecord } from '@/lib/isRecord';
import { oneLine } from '@/lib/oneLine';
import { isProductTag, jsonBody, replaceBlocks, type TagBlock } from '@/render/markup/replyMarkup';
import { plainText } from './plainText';

/** The same names as in the service's search results, which `localizeSearchPlaceholders` translates. */
const PLACEHOLDERS = new Map([
  ['qeldeck', '[演示文稿]'],
  ['qelchart', '[行情图]'],
  ['qelviz', '[图表]'],
  ['qelmap', '[地图]'],
  ['qelapp', '[小应用]'],
  ['qelskill', '[技能]'],
  ['qelvoice', '[语音]'],
  ['qelloc', '[位置]'],
]);

const FILE = inlineCopy({ en: '[File]', 'zh-CN': '[文件]', 'zh-TW': '[檔案]' });

export function fileMarkerText(body: string | null, language: UiLanguage = getUiLanguage()): string {
  const build = jsonBody(body);
  if (build?.resourceType !== 'file') return '';
  const name = (isRecord(build.file) && build.file.name) || build.title;
  return `${FILE[copyLang(language)]} ${shownFileName(typeof name === 'string' ? name : '')}`.trim();
}

const blockText = ({ name, body }: TagBlock) =>
  name === 'qelbuild' ? fileMarkerText(body) || '[小应用]' : (PLACEHOLDERS.get(name) ?? '');

const typedText = (value: string) => replaceBlocks(value, isProductTag, { replace: blockText });

export function cleanSearchText(value: unknown, variant: 'assistant' | 'user' = 'assistant'): string {
  if (typeof value !== 'string' || !value) return '';
  const words =
    variant === 'user' ? typedText(value) : plainText(value, { blockText, bullet: '', imageNames: false });
  return localizeSearchPlaceholders(oneLine(words));
}
