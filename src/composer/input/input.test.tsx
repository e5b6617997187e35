import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from '@/ui/text/Text';
import { ComposerFullEditor } from './ComposerFullEditor';
import { composerHeightForDraft, composerHeightFromContent } from './composerHeight';
import { useComposerInputMode } from './composerInputMode';
import { useComposerRemeasure } from './useComposerRemeasure';

const mockStored = { read: Promise.resolve<string | null>(null), written: [] as string[] };
jest.mock('@/platform/storage/secureStorage', () => ({
  secureStorage: {
    getItem: () => mockStored.read,
    setItem: async (_: string, value: string) => void mockStored.written.push(value),
  },
}));

test.each([
  [37.2, 38],
  [97.1, 98],
  [500, 180],
  [Number.NaN, 38],
])('content %p high makes the input %p high', (content, height) => {
  expect(composerHeightFromContent(content)).toBe(height);
  expect(composerHeightForDraft('', content)).toBe(38);
});

const measured = { heights: [] as number[], noteTyped: (_: string) => {} };
function Input({ text }: { text: string }) {
  const { maxHeight, noteTyped } = useComposerRemeasure(text);
  measured.noteTyped = noteTyped;
  if (measured.heights.at(-1) !== maxHeight) measured.heights.push(maxHeight);
  return null;
}

test('the input is measured again when its text is replaced, but not while typing', () => {
  jest.useFakeTimers();
  const { rerender } = render(<Input text="long" />);
  measured.noteTyped('longer');
  rerender(<Input text="longer" />);
  act(() => jest.runAllTimers());
  expect(measured.heights).toEqual([180]);
  rerender(<Input text="" />);
  act(() => jest.runAllTimers());
  expect(measured.heights).toEqual([180, 179.99]);
  jest.useRealTimers();
});

function Composer({ name }: { name: string }) {
  const [voice, setVoice] = useComposerInputMode();
  return <Text onPress={() => setVoice((on) => !on)}>{`${name}: ${voice ? 'voice' : 'keyboard'}`}</Text>;
}

test("a chosen input mode applies to all composers, and a late read of the stored mode doesn't change it", async () => {
  let answer = (_: string) => {};
  mockStored.read = new Promise((resolve) => {
    answer = resolve;
  });
  render(
    <>
      <Composer name="room" />
      <Composer name="app" />
    </>,
  );
  fireEvent.press(screen.getByText('room: voice'));
  expect(screen.getByText('app: keyboard')).toBeTruthy();
  await act(async () => answer('voice'));
  expect(screen.getByText('room: keyboard')).toBeTruthy();
  expect(mockStored.written).toEqual(['keyboard']);
});

test('the full-screen editor only sends if sending is allowed', () => {
  const onSend = jest.fn();
  const editor = (canSend: boolean, editable = true) => (
    <ComposerFullEditor
      visible
      value="text"
      onChangeText={() => {}}
      onClose={() => {}}
      onSend={onSend}
      canSend={canSend}
      editable={editable}
      placeholder="Ask"
    />
  );
  const { rerender } = render(editor(false), { wrapper: OnPhone });
  const send = () => fireEvent.press(screen.getByRole('button', { name: 'Send' }));
  send();
  rerender(editor(true, false));
  send();
  expect(onSend).not.toHaveBeenCalled();
  rerender(editor(true));
  send();
  expect(onSend).toHaveBeenCalledTimes(1);
});
