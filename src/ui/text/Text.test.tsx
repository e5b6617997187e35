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

test.each([
  ['what is pasted is handed on as it is read', '', '\u200f\u202eTides', 'Tides'],
  ['the caret stays behind a price that was copied', 'Is  fair?', 'Is \u200f1,290 \u200f₪ fair?', undefined],
  ['it stays where words before a mark are deleted', 'א\u200f! Tides', '\u200f! Tides', undefined],
])('%s', (_, value, typed, handedOn = typed) => {
  const onChangeText = jest.fn();
  render(<TextInput accessibilityLabel="Message" value={value} onChangeText={onChangeText} />);
  fireEvent.changeText(screen.getByLabelText('Message'), typed);
  expect(onChangeText).toHaveBeenCalledWith(handedOn);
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
