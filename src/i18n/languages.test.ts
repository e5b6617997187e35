/*
 * Checks how device tags are reduced to a language of the app: script before region, Cantonese as
 * traditional Chinese, English for unsupported or missing tags.
 */
import { toUiLanguage } from './languages';

test.each([
  ['pt-PT', 'pt-BR'],
  ['in_ID', 'id'],
  ['zh_TW', 'zh-TW'],
  ['zh_TW_#Hans', 'zh-CN'],
  ['zh-Hant-CN', 'zh-TW'],
  ['zh-MO', 'zh-TW'],
  ['zh-SG', 'zh-CN'],
  ['yue', 'zh-TW'],
  ['yue-Hans', 'zh-CN'],
  ['fr-FR', 'en'],
  ['', 'en'],
  [null, 'en'],
])('a device in %j reads %s', (tag, language) => {
  expect(toUiLanguage(tag)).toBe(language);
});
