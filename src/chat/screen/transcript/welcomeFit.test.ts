import { welcomeForm } from './welcomeFit';

test.each([
  ['not measured yet', 0, { greeting: true, showcase: 'full' }],
  ['a tall screen', 400, { greeting: true, showcase: 'full' }],
  ['no room for the greeting', 250, { greeting: false, showcase: 'full' }],
  ['short cards', 200, { greeting: false, showcase: 'tight' }],
  ['a phone on its side with its keyboard', 100, { greeting: false, showcase: 'none' }],
])('%s', (_, room, form) => {
  expect(welcomeForm({ available: room, greetingAndCards: 240, cards: 190, tightCards: 96 })).toEqual(form);
});
