import { RADICALS } from '@/lib/lookAlikes';

/**
 * Within a script. Browsers save 大门 as ⼤⻔, the signs for parts of Chinese letters: they look the same, but no search
 * finds them.
 */
export const WITHOUT_RADICALS = String.raw`
const LETTER_OF = new Map('${RADICALS}'.split(' ').map(([letter, radical]) => [radical, letter]));
const JAPANESE = /[ぁ-んァ-ヶ]/;
const TRADITIONAL = /[們這個國時說對學會經過動開電無業關發帳號請應點當資]/;

function withoutRadicals(items) {
  const text = items.map(({ str }) => str).join('');
  // What it stands for differs between fonts: the letter that their readers write.
  const door = JAPANESE.test(text) ? '戸' : TRADITIONAL.test(text) ? '戶' : '户';
  const letterOf = (sign) => (sign === '⼾' ? door : (LETTER_OF.get(sign) ?? sign.normalize('NFKC')));
  return items.map((item) => ({ ...item, str: item.str.replace(/[\u2e80-\u2fd5]/g, letterOf) }));
}`;
