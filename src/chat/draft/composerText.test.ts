import { composerState, unsentContent } from './composerState';
import { applyTyped } from './composerText';
import { clearDraft } from './draft';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('the sent text is removed if the keyboard repeats it before the newly typed letters', () => {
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
});

test('a short sent text is removed only if its field had no time to be cleared', () => {
  const composer = { ...unsentContent(null), ...composerState('new') };
  applyTyped(composer, '好');
  clearDraft(composer);
  // A slow phone is still drawing the message.
  jest.setSystemTime(Date.now() + 1000);
  applyTyped(composer, '好三');
  jest.advanceTimersByTime(1000);
  applyTyped(composer, '好三点见');
  expect(composer.draft.get().text).toBe('三点见');
});

test.each([
  [
    '안녕하세요',
    ['안녕하세요ㅇ', '안녕하세요아', '안녕하세요안'],
    '안',
    'letters change while they are typed',
  ],
  ['See you', ['See youT', 'See youTi', 'See youT', 'See youTh'], 'Th', 'a letter is corrected'],
  ['?', ['??', '??'], '??', 'the field is cleared, and the next message repeats the sent letter'],
])('after “%s” was sent, %j becomes “%s”: %s', (sent, allTyped, next) => {
  const composer = { ...unsentContent(null), ...composerState('new') };
  applyTyped(composer, sent);
  clearDraft(composer);
  for (const typed of allTyped) applyTyped(composer, typed);
  expect(composer.draft.get().text).toBe(next);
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
    jest.advanceTimersByTime(500);
    applyTyped(composer, next);
    expect(composer.draft.get().text).toBe(next);
  },
);
