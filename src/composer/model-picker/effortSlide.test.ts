import { createEffortSlide } from './effortSlide';

/** A slider of this width has five stops at intervals of 62, starting at 26. */
const WIDTH = 300;
const VALUES = ['a', 'b', 'c', 'd', 'e'];

function slider(value = 'b') {
  const steps: string[] = [];
  const slide = createEffortSlide(
    () => ({
      values: VALUES,
      value,
      onPreview: (one) => steps.push(one),
      onCommit: (one) => steps.push(`= ${one}`),
    }),
    { show: () => {}, tick: () => steps.push('tick') },
  );
  slide.resize(WIDTH);
  return { slide, steps };
}

test('a drag vibrates at each stop, and only its end chooses an effort', () => {
  const { slide, steps } = slider();
  slide.press(90);
  for (const dx of [10, 40, 70, 130, 200, 190]) slide.move(dx);
  slide.release(190);
  expect(steps).toEqual(['c', 'tick', 'd', 'tick', 'e', 'tick', '= e']);
});

test('a drag that ends where it began chooses nothing', () => {
  const { slide, steps } = slider();
  slide.press(88);
  slide.move(62);
  slide.release(0);
  expect(steps).toEqual(['c', 'tick', 'b', 'tick']);
});

test.each([
  ['taken over by a scroll', ({ slide }: ReturnType<typeof slider>) => slide.cancelDrag()],
  ['turned to another width', ({ slide }: ReturnType<typeof slider>) => slide.resize(500)],
])('a drag that is %s is cancelled without a vibration', (_, end) => {
  const made = slider();
  made.slide.press(274);
  end(made);
  made.slide.release(0);
  expect(made.steps).toEqual(['e', 'tick', 'b']);
});

test('an effort chosen elsewhere moves the thumb, and steps stop at both ends', () => {
  const { slide, steps } = slider();
  slide.setChoice({ values: VALUES, value: 'd' });
  for (const by of [1, 1, -1] as const) slide.step(by);
  expect(steps).toEqual(['d', 'e', 'tick', '= e', 'd', 'tick', '= d']);
});
