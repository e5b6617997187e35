const LISTED: ReadonlyMap<string, string> = new Map([
  ['zh-CN', 'zh-Hans-CN'],
  ['zh-TW', 'zh-Hant-TW'],
]);

/**
 * The language tag that phones expect. For "zh-CN" without a script, they format dates and numbers in their
 * own language.
 */
export const localeTag = (language: string): string => LISTED.get(language) ?? language;
