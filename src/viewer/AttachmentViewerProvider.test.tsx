import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Modal } from 'react-native';
import { type AttachmentViewer, useAttachmentViewer } from '@/files/useAttachmentViewer';
import { Text } from '@/ui/text/Text';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { AttachmentViewerProvider } from './AttachmentViewerProvider';

let mockUser = { id: 'anna' };
jest.mock('@/auth/AuthProvider', () => ({ useAuth: () => ({ user: mockUser }) }));

let endWords = () => {};
const say = jest.fn(
  () =>
    new Promise<void>((resolve) => {
      endWords = resolve;
    }),
);
let viewer: AttachmentViewer;
function Page() {
  viewer = useAttachmentViewer();
  return null;
}
const tree = () => (
  <OnPhone>
    <ToastProvider>
      <AttachmentViewerProvider
        drawFile={({ entry }) => {
          if (entry.item.name === 'notes.html') entry.lastWords.say = say;
          return <Text>{entry.item.name}</Text>;
        }}
      >
        <Page />
      </AttachmentViewerProvider>
    </ToastProvider>
  </OnPhone>
);
const open = (name: string, options?: { stack: boolean }) =>
  act(() => viewer.open({ name, text: name }, options));
const goBack = () => fireEvent(screen.UNSAFE_getByType(Modal), 'requestClose');
const shown = () =>
  ['all.zip', 'a.txt', 'b.txt', 'notes.html'].filter((name) =>
    screen.queryByText(name, { includeHiddenElements: true }),
  );

test('the way back leads out of the file, then out of its archive', () => {
  render(tree());
  open('all.zip');
  open('a.txt', { stack: true });
  expect(shown()).toEqual(['all.zip', 'a.txt']);
  goBack();
  expect(shown()).toEqual(['all.zip']);
  goBack();
  expect(shown()).toEqual([]);
});

test('a page that is left stays out of sight until it has said what it stores, and is in nobody’s way', async () => {
  jest.useFakeTimers();
  render(tree());
  open('all.zip');
  open('notes.html', { stack: true });
  goBack();
  goBack();
  act(() => jest.advanceTimersByTime(5000));
  expect(shown()).toEqual(['all.zip', 'notes.html']);
  expect(screen.getByText('all.zip')).toBeVisible();
  expect(screen.queryByText('notes.html')).toBeNull();

  open('a.txt', { stack: true });
  goBack();
  goBack();
  expect(shown()).toEqual(['notes.html']);
  open('b.txt');
  await act(async () => endWords());
  expect(shown()).toEqual(['b.txt']);
  jest.useRealTimers();
});

test('a file takes the place of all others; the next user sees none of them', () => {
  render(tree());
  open('all.zip');
  open('a.txt', { stack: true });
  open('b.txt');
  expect(shown()).toEqual(['b.txt']);
  mockUser = { id: 'ben' };
  screen.rerender(tree());
  expect(shown()).toEqual([]);
});
