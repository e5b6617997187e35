import { toRemember } from './memories';

test.each([
  ['Remember that Cleo likes figs', 'Cleo likes figs'],
  ['记住我对花生过敏', '我对花生过敏'],
  ['Lembre que sou alérgico a amendoim', 'sou alérgico a amendoim'],
  ['Lembre-se de que tenho um barco', 'tenho um barco'],
  ['내가 땅콩 알레르기가 있다는 걸 기억해 줘', '내가 땅콩 알레르기가 있다'],
  ['내 생일을 기억해 줘', '내 생일'],
  ['What do you remember?', undefined],
])('%s', (prompt, kept) => {
  expect(toRemember(prompt)).toBe(kept);
});
