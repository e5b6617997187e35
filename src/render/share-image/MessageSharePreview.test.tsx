import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { Alert, StyleSheet } from 'react-native';
import { session } from '@/api/session/session';
import { shareFileAs } from '@/platform/files/shareFile';
import { photosAllowed, saveToPhotos } from '@/platform/pictures/photoAlbum';
import { captureView } from '@/platform/pictures/viewCapture';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { MessageSharePreview, type MessageSharePreviewProps } from './MessageSharePreview';

jest.mock('@/ui/pages/EdgeSwipeBackView', () => ({ EdgeSwipeBackView: 'SwipeBack' }));
jest.mock('@/platform/pictures/photoAlbum');
jest.mock('@/platform/files/shareFile');
jest.mock('@/platform/pictures/viewCapture');

const MESSAGES = [{ text: 'The sea is **calm**.', markdown: true }];

const view = (props: Partial<MessageSharePreviewProps>) => (
  <OnPhone>
    <ToastProvider>
      <MessageSharePreview
        visible
        messages={MESSAGES}
        title="Share image"
        brand="QEL AI"
        date="2025-03-05T09:00:00Z"
        onClose={() => {}}
        {...props}
      />
    </ToastProvider>
  </OnPhone>
);
const press = (name: string) => fireEvent.press(screen.getByLabelText(name));
const settle = () => act(async () => {});

beforeEach(() => {
  jest.clearAllMocks();
  jest.mocked(photosAllowed).mockResolvedValue(true);
  jest.mocked(captureView).mockResolvedValue('file:///shot.png');
  jest.mocked(shareFileAs).mockResolvedValue();
  jest.mocked(saveToPhotos).mockResolvedValue();
});

test('two quick taps save one picture', async () => {
  render(view({}));
  screen.getByText('Mar 5, 2025');
  press('Save to Photos');
  press('Save to Photos');
  press('Share');
  await waitFor(() => screen.getByText('Saved to Photos'));
  const name = expect.stringMatching(/^QELAI_\d{8}_\d{6}\.png$/);
  expect(jest.mocked(saveToPhotos).mock.calls).toEqual([['file:///shot.png', name, 'image']]);
  expect(shareFileAs).not.toHaveBeenCalled();
});

test('a denied permission is explained, and a failure is reported', async () => {
  const alert = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  const onError = jest.fn();
  render(view({ onError }));
  jest.mocked(photosAllowed).mockResolvedValueOnce(false);
  press('Save to Photos');
  await waitFor(() => expect(alert).toHaveBeenCalled());
  expect(onError).not.toHaveBeenCalled();

  jest.mocked(captureView).mockRejectedValue(new Error('too large'));
  await settle();
  press('Share');
  await waitFor(() => screen.getByText('Unable to share'));
  expect(onError).toHaveBeenCalledTimes(1);
});

test("an image that is too large for the phone's memory is captured at half its size", async () => {
  render(view({}));
  const card = screen.getByText('The sea is ', { exact: false });
  const scales: boolean[] = [];
  const isHalved = () => {
    for (let box = card.parent; box; box = box.parent) {
      if (JSON.stringify(StyleSheet.flatten(box.props.style))?.includes('"scale":0.5')) return true;
    }
    return false;
  };
  jest.mocked(captureView).mockImplementation(async () => {
    scales.push(isHalved());
    if (scales.length < 2) throw new Error('too large');
    return 'file:///small.png';
  });
  fireEvent(screen.getByTestId('picture'), 'layout', {
    nativeEvent: { layout: { width: 358, height: 9000 } },
  });
  press('Save to Photos');
  await waitFor(() => screen.getByText('Saved to Photos'));
  expect(scales).toEqual([false, true]);
});

test('nothing is saved after the preview was closed or another user has signed in', async () => {
  let taken = (_file: string) => {};
  const capture = () =>
    new Promise<string>((resolve) => {
      taken = resolve;
    });
  jest.mocked(captureView).mockImplementation(capture);
  const { rerender } = render(view({}));
  press('Save to Photos');
  await settle();
  rerender(view({ visible: false }));
  await act(async () => taken('file:///late.png'));

  rerender(view({}));
  press('Share');
  await settle();
  jest.spyOn(session, 'getUserId').mockReturnValue('somebody else');
  await act(async () => taken('file:///late.png'));
  expect(saveToPhotos).not.toHaveBeenCalled();
  expect(jest.mocked(shareFileAs).mock.calls[0]?.[3]?.()).toBe(false);
});

test('without messages there is nothing to save', () => {
  render(view({ messages: [] }));
  expect(screen.getByLabelText('Share')).toBeDisabled();
});

test('a list on the picture has the numbers that it was written with', () => {
  render(view({ messages: [{ text: '10. Rome\n9. Oslo', markdown: true }] }));
  screen.getByText('9.');
});
