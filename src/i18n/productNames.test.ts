import { LANG_LABELS } from './languages';
import { isNamedLikeUs, posesAsOurs, readsLikeOurs } from './productNames';
import { applyLanguage, t } from './translation';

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
  ['QELENDER', false],
  ['AI assistants compared', false],
])('%s reads like one of ours: %p', (name, isAlike) => expect(readsLikeOurs(name)).toBe(isAlike));

test.each([
  ['QEԼ AI: sign in again', true],
  ['Aا assistant', true],
  ['𝐐𝐄Լ', true],
  ['Anna Анна', false],
  ['Анна-Anna', false],
  ['小A', false],
  ['Lee이', false],
  ['Nguyễn Łukasz', false],
  ['AI assistants compared', false],
])('a stranger’s app called %s poses as ours: %p', (title, isPosing) =>
  expect(posesAsOurs(title)).toBe(isPosing),
);

test.each([
  ['AI assistant Pro', true],
  ['AIAssistantPro', true],
  ['My A.I. assistant ✦', true],
  ['AI助手 Pro', true],
  ['小明的AI助手', true],
  ['Kai Assistant', false],
  ['Asisten Alif', false],
  ['Ai Weiwei', false],
  ['Maia', false],
])('somebody called %s has a name like ours: %p', (name, isAlike) =>
  expect(isNamedLikeUs(name)).toBe(isAlike),
);

test('nobody passes for the assistant in any language of the app', () => {
  const names = LANG_LABELS.map(([language]) => {
    applyLanguage(language);
    return t('drawer.assistant');
  });
  applyLanguage('en');
  expect(names.filter((name) => !readsLikeOurs(name))).toEqual([]);
});
