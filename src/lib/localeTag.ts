const LISTED: ReadonlyMap<string, string> = new Map([
  ['zh-CN', 'zh-Hans-CN'],
  ['zh-TW', 'zh-Hant-TW'],
]);

/**
 * What the device calls a language of ours. Phones list Chinese by its script: asked for "zh-CN", they write dates and
 * numbers in their own language.
 */
export const localeTag = (language: string): string => LISTED.get(language) ?? language;
