import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Modal } from 'react-native';
import { type AttachmentViewer, useAttachmentViewer } from '@/files/useAttachmentViewer';
import { Text } from '@/ui/text/Text';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { AttachmentViewerProvider } from './AttachmentViewerProvider';

let mockUser = { id: 'anna' };
jest.mock('@/auth/AuthProvider', () => ({ useAuth: () => ({ user: mockUser }) }));

let viewer: AttachmentViewer;
function Page() {
  viewer = useAttachmentViewer();
  return null;
}
const app = () => (
  <OnPhone>
    <ToastProvider>
      <AttachmentViewerProvider renderFile={({ entry }) => <Text>{entry.item.name}</Text>}>
        <Page />
      </AttachmentViewerProvider>
    </ToastProvider>
  </OnPhone>
);
const open = (name: string, options?: { stack: boolean }) =>
  act(() => viewer.open({ name, text: name }, options));
const goBack = () => fireEvent(screen.UNSAFE_getByType(Modal), 'requestClose');
const shown = () =>
  ['all.zip', 'a.txt', 'b.txt'].filter((name) => screen.queryByText(name, { includeHiddenElements: true }));

test('the back button closes a file first, then the archive that contains it', () => {
  render(app());
  open('all.zip');
  open('a.txt', { stack: true });
  expect(shown()).toEqual(['all.zip', 'a.txt']);
  goBack();
  expect(shown()).toEqual(['all.zip']);
  goBack();
  expect(shown()).toEqual([]);
});

test('a newly opened file replaces all others, and the next user sees none of them', () => {
  render(app());
  open('all.zip');
  open('a.txt', { stack: true });
  open('b.txt');
  expect(shown()).toEqual(['b.txt']);
  mockUser = { id: 'ben' };
  screen.rerender(app());
  expect(shown()).toEqual([]);
});
