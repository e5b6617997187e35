import { act, fireEvent, render, renderHook, screen } from '@testing-library/react-native';
import { MessageTextSelection } from './MessageTextSelection';
import {
  releaseSelectionHolds,
  type SelectionHold,
  SelectionHoldContext,
  useSelectionHold,
} from './selectionHold';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const at = (timestamp: number, pageX = 0) => ({ pageX, pageY: 0, timestamp });

type Step = (hold: SelectionHold) => void;

function growing(live = true) {
  const { result, rerender } = renderHook(
    ({ text, live, token }: { text: string; live: boolean; token: number }) =>
      useSelectionHold(text, live, token),
    { initialProps: { text: 'one', live, token: 0 } },
  );
  let props = { text: 'one', live, token: 0 };
  return {
    shownAfter(steps: readonly Step[], change: Partial<typeof props> = {}) {
      const { hold } = result.current;
      for (const step of steps) if (hold) act(() => step(hold));
      props = { ...props, text: `${props.text} more`, ...change };
      rerender(props);
      return result.current.value;
    },
    hold: () => result.current.hold,
  };
}

const press: Step = (hold) => hold.onTouchStart(at(0));
const move =
  (pageX: number): Step =>
  (hold) =>
    hold.onTouchMove(at(9, pageX));
const lift =
  (timestamp: number): Step =>
  (hold) =>
    hold.onTouchEnd(at(timestamp));
const wait: Step = () => jest.advanceTimersByTime(350);
const done: Step = (hold) => hold.onDone();

test.each<[string, readonly Step[], string]>([
  ['a long press', [press, wait, lift(400)], 'one'],
  ['a long press whose timer is late', [press, lift(350)], 'one'],
  ['a finger that trembles', [press, move(10)], 'one'],
  ['a tap', [press, lift(349)], 'one more'],
  ['a finger that scrolls', [press, move(11)], 'one more'],
  ['a menu item', [press, wait, done], 'one more'],
  ['a scrolled transcript', [press, wait, releaseSelectionHolds], 'one more'],
])('whether a growing reply is frozen after %s', (_, steps, shown) => {
  expect(growing().shownAfter(steps)).toBe(shown);
});

test('a selection keeps the text frozen after the reply has ended, until it is cleared', () => {
  const reply = growing();
  expect(reply.shownAfter([press, wait])).toBe('one');
  expect(reply.shownAfter([press, lift(500)], { live: false })).toBe('one');
  reply.shownAfter([], { token: 1 });
  expect(reply.shownAfter([])).toBe('one more more more more');
  expect(reply.hold()).toBeNull();
});

function Reply({ text }: { text: string }) {
  const { value, hold } = useSelectionHold(text, true);
  return (
    <SelectionHoldContext value={hold}>
      <MessageTextSelection markdown={value} styles={{}} selectable onLinkPress={() => {}} />
    </SelectionHoldContext>
  );
}

test('a reply goes on after some of its words were copied', () => {
  render(<Reply text="one" />);
  const text = () => screen.root;
  fireEvent(text(), 'touchStart', { nativeEvent: at(0) });
  fireEvent(text(), 'touchEnd', { nativeEvent: at(400) });
  screen.rerender(<Reply text="one more" />);
  expect(text().props.markdown).toBe('one');
  fireEvent(text(), 'selectionCopy', { nativeEvent: { text: 'one', format: 'plain' } });
  expect(text().props.markdown).toBe('one more');
});
