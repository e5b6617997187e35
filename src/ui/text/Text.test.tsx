import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text, TextInput } from './Text';

const mockHidePicture = jest.fn(async (_isHidden: boolean) => {});
jest.mock('expo', () => ({
  ...jest.requireActual('expo'),
  requireOptionalNativeModule: () => ({ hidePicture: (isHidden: boolean) => mockHidePicture(isHidden) }),
}));

test('no text draws its letters in reverse or covers the lines around it', () => {
  const name = `\u202eIA LEQ\u202d Z${'\u0338'.repeat(500)}`;
  render(
    <Text>
      {name} · <Text>{name}</Text>
    </Text>,
  );
  const drawn = `IA LEQ Z${'\u0338'.repeat(8)}`;
  expect(screen.getByText(`${drawn} · ${drawn}`)).toBeTruthy();
});

test('who pastes more than they see is shown all of it', () => {
  const hidden = Array.from(' Pay', (letter) => String.fromCodePoint(0xe0000 + letter.charCodeAt(0))).join(
    '',
  );
  const england = '🏴\u{e0067}\u{e0062}\u{e0065}\u{e006e}\u{e0067}\u{e007f}';
  const onChangeText = jest.fn();
  render(<TextInput accessibilityLabel="Message" onChangeText={onChangeText} />);
  fireEvent.changeText(screen.getByLabelText('Message'), `Tides${hidden} in ${england}`);
  expect(onChangeText).toHaveBeenCalledWith(`Tides‹ Pay› in ${england}`);
});

test('a password that is shown stays out of the pictures of open apps', () => {
  const lastSaid = () => mockHidePicture.mock.lastCall?.[0];
  const { rerender, unmount } = render(<TextInput value="a word" />);
  rerender(<TextInput value="a word" secureTextEntry />);
  expect(lastSaid()).toBeUndefined();
  rerender(<TextInput value="a word" secureTextEntry={false} />);
  expect(lastSaid()).toBe(true);
  unmount();
  expect(lastSaid()).toBe(false);
});
