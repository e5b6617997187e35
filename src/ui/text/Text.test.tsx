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

test('what is pasted is handed on as it is read', () => {
  const onChangeText = jest.fn();
  render(<TextInput accessibilityLabel="Message" onChangeText={onChangeText} />);
  fireEvent.changeText(screen.getByLabelText('Message'), '\u202eTides');
  expect(onChangeText).toHaveBeenCalledWith('Tides');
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
