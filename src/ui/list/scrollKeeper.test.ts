import { ScrollKeeper } from './scrollKeeper';

/** A view that stands at its end, 100 below its start. */
function listAtEnd() {
  const view = {
    scrollTop: 100,
    scrollHeight: 500,
    clientHeight: 400,
    getBoundingClientRect: () => ({ top: 0 }),
    scrollTo() {},
  };
  const elements = { view, content: {}, rows: { children: [] } } as unknown as ReturnType<
    ConstructorParameters<typeof ScrollKeeper>[0]
  >;
  const onDragStart = jest.fn();
  const listener = {
    onDragStart,
    onScroll() {},
    onViewportHeight() {},
    onContentHeight() {},
    onScrollSettled() {},
  };
  const keeper = new ScrollKeeper(
    () => elements,
    () => listener,
  );
  keeper.afterLayout();
  return { view, keeper, onDragStart };
}

test.each([
  ['the field below was measured', 97, false, false],
  ['somebody pulls gently', 97, true, true],
  ['somebody goes up by the keyboard', 60, false, true],
])('the reader has taken hold of the list: %s', (_, offset, isPulled, isHeld) => {
  const { view, keeper, onDragStart } = listAtEnd();
  if (isPulled) keeper.onPull();
  view.scrollTop = offset;
  keeper.onScroll();
  keeper.stop();
  expect(onDragStart).toHaveBeenCalledTimes(isHeld ? 1 : 0);
});

test.each([
  ['a busy device shows a glide late', 60, false, false],
  ['somebody pulls during a glide', 60, true, true],
  ['somebody goes the other way', 140, false, true],
])('the reader has taken hold of a list that glides: %s', (_, offset, isPulled, isHeld) => {
  const { view, keeper, onDragStart } = listAtEnd();
  view.scrollHeight = 600;
  const clock = jest.spyOn(Date, 'now').mockReturnValue(10_000);
  keeper.scrollTo(0, true);
  clock.mockReturnValue(10_600);
  if (isPulled) keeper.onPull();
  view.scrollTop = offset;
  keeper.onScroll();
  keeper.stop();
  clock.mockRestore();
  expect(onDragStart).toHaveBeenCalledTimes(isHeld ? 1 : 0);
});

test('a view that grows at the end of its rows was moved by nobody', () => {
  const { view, keeper, onDragStart } = listAtEnd();
  Object.assign(view, { clientHeight: 450, scrollTop: 50 });
  keeper.onScroll();
  keeper.stop();
  expect(onDragStart).not.toHaveBeenCalled();
});
