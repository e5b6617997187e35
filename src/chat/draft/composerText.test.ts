import { composerState, unsentContent } from './composerState';
import { applyTyped } from './composerText';
import { clearDraft } from './draft';

test('a keyboard that repeats the sent text before what is typed next adds only the new letters', () => {
  jest.useFakeTimers();
  const composer = { ...unsentContent(null), ...composerState('new') };
  const type = (typed: string) => {
    applyTyped(composer, typed);
    return composer.draft.get().text;
  };
  const sendAll = () => clearDraft(composer);

  type('Hello');
  sendAll();
  expect([type('HelloA'), type('HelloAn')]).toEqual(['A', 'An']);
  expect([type('Ant'), type('HelloAnt')]).toEqual(['Ant', 'HelloAnt']);

  sendAll();
  jest.advanceTimersByTime(2500);
  expect(type('HelloAntB')).toBe('HelloAntB');
  jest.useRealTimers();
});

test.each([
  ['好', '好的，三点见'],
  ['嗯', '嗯嗯'],
  ['No', 'Now book the train'],
])('a message that begins like “%s”, which was just sent, is whole: %s', (sent, next) => {
  const composer = { ...unsentContent(null), ...composerState('new') };
  applyTyped(composer, sent);
  clearDraft(composer);
  applyTyped(composer, next);
  expect(composer.draft.get().text).toBe(next);
});
