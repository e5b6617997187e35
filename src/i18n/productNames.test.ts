import { readsLikeOurs } from './productNames';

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
  ['Al assistant', true],
  ['✦ AI-assistant.', true],
  ['AI', true],
  ['АІ', true],
  ['Customer Support', false],
  ['Carla, Assistant', false],
  ['Ai', false],
  ['AL', false],
  ['Aqel Ali', false],
  ['Raquel Aires', false],
  ['沃尔夫', false],
])('%s reads like one of ours: %p', (name, isAlike) => expect(readsLikeOurs(name)).toBe(isAlike));
