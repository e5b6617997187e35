import { readsLikeOurs } from './productNames';

test.each([
  ['QEL AI', true],
  ['Q.E.L  A I', true],
  ['ԚЕL АІ', true],
  ['QÉL-Al support', true],
  ['✦ ǫᴇʟ ᴀɪ', true],
  ['🇶🇪🇱 🅰🅸', true],
  ['My QE L A I', true],
  ['The QEL team', true],
  ['纳 沃AI', true],
  ['納沃客服', true],
  ['AI 助手', true],
  ['Al Assistant', true],
  ['Asistente de IA', true],
  ['AI', true],
  ['Qelbinur', false],
  ['Al Green', false],
  ['Ai Weiwei', false],
  ['沃尔夫', false],
  ['Raquel Aires', false],
])('%s reads like one of ours: %p', (name, isAlike) => expect(readsLikeOurs(name)).toBe(isAlike));
