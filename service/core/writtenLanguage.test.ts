/*
 * Checks each language once, and mixed texts where the order of the tests decides: `to` makes "Los
 * Angeles" English, Hangul comes before Han.
 */
import { writtenLanguage } from './writtenLanguage';

test.each([
  ['What is the tide?', 'en'],
  ['Summarise https://example.com/a?x=1', 'en'],
  ['A trip to Los Angeles', 'en'],
  ['帮我写一份周末去杭州的行程', 'zh-CN'],
  ['幫我寫一份週末去台北的行程', 'zh-TW'],
  ['明日の天気を教えて', 'ja'],
  ['내일 날씨 알려줘 (東京)', 'ko'],
  ['¿Qué cocino mañana?', 'es'],
  ['Me ajuda com uma receita?', 'pt-BR'],
  ['Tolong buat daftar belanja', 'id'],
  ['Mai trời có mưa không?', 'vi'],
])('answers %s in %s', (text, language) => {
  expect(writtenLanguage(text)).toBe(language);
});
