const TAGS_WITH_SCRIPT: ReadonlyMap<string, string> = new Map([
  ['zh-CN', 'zh-Hans-CN'],
  ['zh-TW', 'zh-Hant-TW'],
]);

/**
 * The language tag for `Intl`. Given "zh-CN" without a script, phones format dates and numbers in the device
 * language.
 */
export const localeTag = (language: string): string => TAGS_WITH_SCRIPT.get(language) ?? language;
