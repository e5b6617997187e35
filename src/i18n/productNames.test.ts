/*
 * Checks which names pass for the app or its assistant: first names in general, then those of
 * people, and finally the assistant's own label in the languages of the app.
 */
import { LANG_LABELS } from './languages';
import { isNamedLikeUs, readsLikeOurs } from './productNames';
import { applyLanguage, t } from './translation';

// Look-alike letters, accents, spacing and punctuation must not hide a match, yet letters that
// merely meet across words must not make one: "IRAQ ELECTIONS" has q, e and l in a row. Case
// matters for the short form: "AI" counts, but "Ai" can be a person's name.
test.each([
  ['QEL AI', true],
  ['ԚЕL АІ', true],
  ['QÉL-Al support', true],
  ['QEL AI: sign in again', true],
  ['QEL Support', true],
  ['Q.E.L. A.I.', true],
  ['QE L-AI', true],
  ['纳沃AI', true],
  ['納沃客服', true],
  ['Q\u{10286}L AI', true],
  ['Al assistant', true],
  ['AI 助手', true],
  ['✦ AI-assistant.', true],
  ['AI', true],
  ['АІ', true],
  ['QELapp · Sign in again', true],
  ['QELSupport', true],
  ['QELOFFICIAL', true],
  ['QELPay', true],
  ['Q E Լ AI', true],
  ['AI assistant: sign in again', true],
  ['Customer Support', false],
  ['Carla, Assistant', false],
  ['Ai', false],
  ['AL', false],
  ['Aqel Ali', false],
  ['Qələndər', false],
  ['Raquel Aires', false],
  ['沃尔夫', false],
  ['Qelbi', false],
  ['QELENDER', true],
  ['QELPAY', true],
  ['QELpay', true],
  ['MYQELAI', true],
  ['qelsupport', true],
  ['Assistant AI', true],
  ['纳·沃AI', true],
  ['QE∟ AI', true],
  ['Q - E - L', true],
  ['QEㄴ Team', true],
  ['ỌEL AI', true],
  ['ǫᴇʟ ᴀɪ', true],
  ['TRỢ LÝ AI', true],
  ['Tro ly AI', true],
  ['QEԼ AI: sign in again', true],
  ['Aا assistant', true],
  ['𝐐𝐄Լ', true],
  ['AI assistants compared', false],
  ['IRAQ ELECTIONS', false],
  ['Suzie Q. Elliott', false],
  ['FAQ: Elaine’s cakes', false],
  ['Δt calculator', false],
  ['10kΩ resistor', false],
  ['PDFка', false],
  ['แอปTODO', false],
])('%s reads like one of ours: %p', (name, isAlike) => expect(readsLikeOurs(name)).toBe(isAlike));

// Extra words around the assistant's name still count, as in "AI assistant Pro", but "Kai
// Assistant" doesn't. One odd letter is enough in "Danieا", whereas "Iван" and "Lee이" mix scripts
// and stay allowed.
test.each([
  ['AI assistant Pro', true],
  ['AIAssistantPro', true],
  ['My A.I. assistant ✦', true],
  ['AI助手 Pro', true],
  ['小明的AI助手', true],
  ['AI assistants', true],
  ['aiassistants', true],
  ['AI丨助手 Pro', true],
  ['Assistant AI 24', true],
  ['Danieا', true],
  ['Kai Assistant', false],
  ['Asisten Alif', false],
  ['Ai Weiwei', false],
  ['Maia', false],
  ['Iван', false],
  ['น้องMay', false],
  ['Anna Анна', false],
  ['Анна-Anna', false],
  ['小A', false],
  ['Lee이', false],
  ['Nguyễn Łukasz', false],
])('somebody called %s has a name like ours: %p', (name, isAlike) =>
  expect(isNamedLikeUs(name)).toBe(isAlike),
);

test('nobody passes for the assistant in any language of the app', () => {
  const names = LANG_LABELS.map(([language]) => {
    applyLanguage(language);
    // `t` reads the current language, so this needs `applyLanguage` to switch at once, as it does
    // when the texts are already there.
    return t('drawer.assistant');
  });
  applyLanguage('en');
  expect(names.filter((name) => !readsLikeOurs(name))).toEqual([]);
});
