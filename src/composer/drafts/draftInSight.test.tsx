import { OnPhone } from '@test/OnPhone';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Keyboard } from 'react-native';
import { ComposerSendButton } from '@/composer/controls/ComposerButtons';
import { noteAnswered, noteBroughtUp } from '@/ui/controls/meantHere';
import { Touchable } from '@/ui/controls/Touchable';
import { useDraftInSight } from './draftInSight';

const send = jest.fn();

function Composer({ isLeft }: { isLeft: boolean }) {
  useDraftInSight(isLeft);
  return <ComposerSendButton accessibilityLabel="Send" enabled onPress={send} />;
}

const Page = ({ isLeft }: { isLeft?: boolean }) => (
  <>
    <Touchable accessibilityLabel="Menu" onPress={() => {}} />
    {isLeft !== undefined && <Composer isLeft={isLeft} />}
  </>
);

/** Whether a tap sends, so long after the last one. */
function sendsAfter(ms: number) {
  jest.advanceTimersByTime(ms);
  send.mockClear();
  fireEvent.press(screen.getByLabelText('Send'));
  return send.mock.calls.length > 0;
}

test('after a link, what was left half written waits until it was in sight, and the keyboard, too', () => {
  jest.useFakeTimers();
  const listen = jest.spyOn(Keyboard, 'addListener');
  noteBroughtUp();
  const { rerender } = render(<Page />, { wrapper: OnPhone });
  jest.advanceTimersByTime(5000);
  rerender(<Page isLeft />);
  jest.advanceTimersByTime(600);
  for (const [name, hear] of listen.mock.calls) if (name === 'keyboardDidShow') Reflect.apply(hear, null, []);
  expect([100, 400, 600].map(sendsAfter)).toEqual([false, false, true]);
});

test('who presses on after an answer sends as soon as the page can have been read', () => {
  jest.useFakeTimers();
  render(<Page isLeft={false} />, { wrapper: OnPhone });
  noteAnswered();
  expect([100, 300, 300].map(sendsAfter)).toEqual([false, false, true]);
});

test.each([
  ['typed only now', false, false],
  ['opened by a tap', true, true],
])('a message that was %s goes out at once', (_, isLeft, isOpenedByTap) => {
  jest.useFakeTimers();
  noteBroughtUp();
  const { rerender } = render(<Page />, { wrapper: OnPhone });
  if (isOpenedByTap) fireEvent.press(screen.getByLabelText('Menu'));
  rerender(<Page isLeft={isLeft} />);
  expect(sendsAfter(100)).toBe(true);
});
