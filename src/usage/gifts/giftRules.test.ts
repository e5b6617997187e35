import { giftAction, giftAmount } from './giftRules';

test.each([
  ['1', 1],
  ['1000000', 1_000_000],
  ['1,000', 1000],
  ['１５０', 150],
  ['1,00', null],
  ['1.000', null],
  ['1000001', null],
  ['0', null],
  ['1.5', null],
  ['1e3', null],
  ['', null],
])('the amount %s gives %s', (text, amount) => {
  expect(giftAmount(text)).toBe(amount);
});

test.each([
  ['pending', 'me', 'cancel'],
  ['pending', 'friend', 'claim'],
  ['claimed', 'friend', null],
  ['cancelled', 'me', null],
] as const)('a %s gift, sent by %s, offers the action: %s', (status, sender_id, action) => {
  expect(giftAction({ id: '1', status, sender_id }, 'me')).toBe(action);
});
