import { connectorName } from '@/i18n/catalogNames';
import { inlineCopy } from '@/i18n/inlineCopy';
import { type ContentLanguage, copyLang } from '@/i18n/languages';
import type { Fields } from '@/lib/isRecord';
import { matchPlatformBrand } from '../brands/platformBrands';
import { filledText, textOrNumber } from '../rows/toolInput';
import type { StepWording } from './stepWording';

/** Kinds of results, shown after the platform's name, as in "YouTube video". */
const KIND_NAMES: Readonly<Record<ContentLanguage, Readonly<Record<string, string>>>> = inlineCopy({
  'zh-CN': {
    news: '新闻',
    images: '图片',
    video: '视频',
    product: '商品',
    place: '地点',
    event: '活动',
    job: '职位',
    scholar: '学术',
    trends: '趋势',
    users: '账号',
    flight: '航班',
    hotel: '酒店',
  },
  'zh-TW': {
    news: '新聞',
    images: '圖片',
    video: '影片',
    product: '商品',
    place: '地點',
    event: '活動',
    job: '職位',
    scholar: '學術',
    trends: '趨勢',
    users: '帳號',
    flight: '航班',
    hotel: '酒店',
  },
  en: {
    news: 'news',
    images: 'images',
    video: 'video',
    product: 'products',
    place: 'places',
    event: 'events',
    job: 'jobs',
    scholar: 'scholar',
    trends: 'trends',
    users: 'accounts',
    flight: 'flights',
    hotel: 'hotels',
  },
});
/** Kinds that the label leaves out. */
const UNNAMED_KINDS = ['', 'web', 'notes', 'hot'];

/** Searches on these "platforms" are searches of the whole web. */
const WEB_PLATFORMS = ['', 'web', 'news', 'open web'];

export function searchedPlatform(tool: string, input: Fields): string {
  const platform = filledText(input.platform).toLowerCase();
  return platform || (tool === 'platform_search' ? '' : tool.replace(/^search_/, '').toLowerCase());
}

export const isWebSearch = (tool: string, platform: string) =>
  tool === 'search_web' || WEB_PLATFORMS.includes(platform);

export function platformName(platform: string, { language }: StepWording): string {
  const name = connectorName(matchPlatformBrand(platform), language);
  return name || (platform.startsWith('google') ? 'Google' : platform);
}

export function searchedKind(input: Fields, { language }: StepWording): string {
  const kind = textOrNumber(input.kind).toLowerCase();
  if (UNNAMED_KINDS.includes(kind)) return '';
  const words = KIND_NAMES[copyLang(language)];
  return ` ${(Object.hasOwn(words, kind) && words[kind]) || kind}`;
}
