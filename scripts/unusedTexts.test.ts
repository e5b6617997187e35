/*
 * Checks on one sample of code that a plural key counts as used with its base key, and that 'Op'
 * is not found inside 'Open'.
 */
import { unnamed } from './unusedTexts';

test('a text is used when the code names it whole, or builds its key', () => {
  const code = `
    t('chat.send'); t('chat.steps', { count }); t(\`gifts.\${state}\`);
    type Wording = \`profile.\${string}\`;
    const COPY = { en: { open: 'Open', own: "It's yours" } };
  `;
  const keys = ['chat.send', 'chat.sendNow', 'chat.steps_plural', 'gifts.claimed', 'profile.title'];
  const phrases = ["'Open'", "'Op'", `"It's yours"`];
  expect(unnamed(code, keys, phrases)).toEqual(['chat.sendNow', 'profile.title', "'Op'"]);
});
