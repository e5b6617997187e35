import { createScreenReaderScroll } from './screenReaderScroll';

const VIEWPORT = 500;

type Step = { app: number } | { at: number; end?: number } | 'jump' | 'rest';

test.each<[string, Step[], string[]]>([
  [
    'a reply grows faster than Android reports how the list follows it',
    [
      { app: 900 },
      { at: 900, end: 900 },
      { app: 960 },
      { app: 990 },
      { app: 960 },
      { at: 960 },
      { at: 990 },
      { at: 960 },
    ],
    [],
  ],
  ['the list glides to a sent message', [{ app: 700 }, { at: 300 }, { at: 500 }, { at: 700 }], []],
  ['a part of a reply closes', [{ app: 900 }, { at: 900, end: 900 }, { at: 600, end: 600 }], []],
  [
    'the reader goes on below a sent message',
    [{ app: 700 }, { at: 700 }, { at: 800 }, { at: 900 }],
    ['starts', 'settles at 900'],
  ],
  [
    'the reader leaves the end, and comes back',
    [{ app: 900 }, { at: 900, end: 900 }, { at: 400 }, 'rest', { at: 900, end: 900 }],
    ['starts', 'settles at 400', 'starts', 'settles at 900'],
  ],
  [
    'the reader goes on from a message that the list has jumped to',
    [{ app: 900 }, 'jump', { at: 500 }],
    ['starts', 'settles at 500'],
  ],
])('%s', (_, steps, expected) => {
  jest.useFakeTimers();
  const told: string[] = [];
  const scroll = createScreenReaderScroll({
    onStart: () => told.push('starts'),
    onSettled: (at) => told.push(`settles at ${at}`),
  });
  for (const step of [...steps, 'rest' as const]) {
    if (step === 'rest') jest.runAllTimers();
    else if (step === 'jump') scroll.noteJump();
    else if ('app' in step) scroll.noteAppScroll(step.app);
    else {
      scroll.noteScroll({ offset: step.at, content: (step.end ?? 2000) + VIEWPORT, viewport: VIEWPORT });
    }
  }
  expect(told).toEqual(expected);
});
