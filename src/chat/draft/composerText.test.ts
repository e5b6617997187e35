import { composerState, unsentContent } from './composerState';
import { applyTyped } from './composerText';
import { clearDraft } from './draft';

test('the sent text is removed if the keyboard repeats it before the newly typed letters', () => {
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
])(
  'after “%s” was sent, a message that begins with the same letters is kept completely: %s',
  (sent, next) => {
    const composer = { ...unsentContent(null), ...composerState('new') };
    applyTyped(composer, sent);
    clearDraft(composer);
    applyTyped(composer, next);
    expect(composer.draft.get().text).toBe(next);
  },
);
