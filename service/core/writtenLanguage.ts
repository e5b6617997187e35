export type WrittenLanguage = 'en' | 'zh-CN' | 'zh-TW' | 'ja' | 'ko' | 'es' | 'pt-BR' | 'id' | 'vi';

/** Characters in nearly every sentence of traditional Chinese, and in none of simplified. */
const TRADITIONAL = /[們個這說時會來給請還沒過寫幫麼嗎點學問關為應電腦畫圖檔]/;

const ADDRESS = /\S*\w[.@]\w\S*/g;

/** Letters and frequent words that only this language has; the first match counts. */
const LATIN: readonly (readonly [language: WrittenLanguage, letters: RegExp | null, words: string])[] = [
  ['vi', /[ăđơưạ-ỹ]/, ''],
  // Before Spanish, whose words are in names such as Los Angeles.
  ['en', null, 'the to and of for is are my what how with from'],
  [
    'pt-BR',
    /[ãõ]/,
    'você olá oi meu minha quero uma hoje obrigado obrigada preciso crie faça diga lembre com em da',
  ],
  [
    'es',
    /[ñ¿¡]/,
    'hola qué cómo quiero una hoy gracias necesito crea haz dime dame algo un por la los las el del',
  ],
  ['id', null, 'halo saya apa yang untuk dengan tidak ini itu bisa tolong buat buatkan besok bagaimana'],
];

export function writtenLanguage(text: string): WrittenLanguage {
  if (/[\p{Script=Hiragana}\p{Script=Katakana}]/u.test(text)) return 'ja';
  if (/\p{Script=Hangul}/u.test(text)) return 'ko';
  if (/\p{Script=Han}/u.test(text)) return TRADITIONAL.test(text) ? 'zh-TW' : 'zh-CN';
  const small = text.normalize('NFC').toLowerCase().replace(ADDRESS, ' ');
  const written = new Set(small.match(/\p{L}+/gu));
  const found = LATIN.find(
    ([, letters, words]) => letters?.test(small) || words.split(' ').some((word) => written.has(word)),
  );
  return found?.[0] ?? 'en';
}
