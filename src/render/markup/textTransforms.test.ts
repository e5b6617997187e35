/*
 * Checks two rewrites of message text, formulas to Unicode and sticker codes to emoji, with the
 * cases in which a text must stay as it is.
 */
import { latexSpansToUnicode } from './latexToUnicode';
import { replaceWechatEmoji, stripWechatEmojiCodes } from './wechatEmoji';

test.each([
  ['$x \\le y$', 'x ≤ y'],
  ['$\\mathbf{v} \\cdot \\mathbf{w}$', '**v** · **w**'],
  ['$\\sqrt{2}$, \\(\\pi r\\), f\\(x\\), 5\\%', '√{2}, π r, f\\(x\\), 5\\%'],
  ['$$\\alpha$$ $$E$$', 'α $$E$$'],
  ['$5 and $\\pi r$', '$5 and π r'],
  ['$\\frac{1}{2}$ $\\sin x$ $ab \\cdot c$', null],
])('the formula %s', (text, shown) => {
  // A null in the table means that the text comes back unchanged.
  expect(latexSpansToUnicode(text)).toBe(shown ?? text);
});

test('stickers of a chat app become emoji, or go', () => {
  expect(replaceWechatEmoji('[强][弱] [Smile] [OK]')).toBe('👍👎 [Smile] 👌');
  // "礼物" is a known sticker, but the "[1]" after it makes it a link's text, so it stays.
  expect(stripWechatEmojiCodes('[强][弱]甲方：[姓名] [微笑](x) [礼物][1]')).toBe(
    '甲方：[姓名] [微笑](x) [礼物][1]',
  );
});
