export const LANG_LABELS = [
  ['en', 'English'],
  ['zh-CN', '简体中文'],
  ['zh-TW', '繁體中文'],
  ['ja', '日本語'],
  ['ko', '한국어'],
  ['es', 'Español'],
  ['pt-BR', 'Português (Brasil)'],
  ['id', 'Bahasa Indonesia'],
  ['vi', 'Tiếng Việt'],
] as const;

export type UiLanguage = (typeof LANG_LABELS)[number][0];

/** Languages in which texts beside their screen are written, see `useCopy`. */
export type ContentLanguage = Extract<UiLanguage, 'en' | 'zh-CN' | 'zh-TW'>;

export const isUiLanguage = (value: unknown): value is UiLanguage =>
  LANG_LABELS.some(([code]) => code === value);

export const copyLang = (language: UiLanguage): ContentLanguage =>
  language === 'zh-CN' || language === 'zh-TW' ? language : 'en';

const BY_PRIMARY_TAG: ReadonlyMap<string, UiLanguage> = new Map([
  ['pt', 'pt-BR'],
  ['es', 'es'],
  ['ja', 'ja'],
  ['ko', 'ko'],
  ['vi', 'vi'],
  ['id', 'id'],
  // Older Android versions call Indonesian "in".
  ['in', 'id'],
]);

/** The language of the app for a device's language, such as "zh-Hant-HK". */
export function toUiLanguage(tag: string | null | undefined): UiLanguage {
  const subtags = (tag ?? '').toLowerCase().replace(/[_#]+/g, '-').split(/-+/);
  const [primary = ''] = subtags;
  const known = BY_PRIMARY_TAG.get(primary);
  if (known) return known;
  if (!primary.startsWith('zh') && !primary.startsWith('yue')) return 'en';

  // The script counts more than the region: readers of "zh-Hans-HK" use simplified characters.
  if (subtags.includes('hans')) return 'zh-CN';
  const traditional =
    primary.startsWith('yue') || ['hant', 'tw', 'hk', 'mo'].some((subtag) => subtags.includes(subtag));
  return traditional ? 'zh-TW' : 'zh-CN';
}
