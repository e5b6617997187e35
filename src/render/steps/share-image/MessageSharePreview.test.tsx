import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { Alert } from 'react-native';
import { session } from '@/api/session/session';
import { photosAllowed, saveToPhotos } from '@/platform/photoAlbum';
import { shareFileAs } from '@/platform/shareFile';
import { captureView } from '@/platform/viewCapture';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { MessageSharePreview, type MessageSharePreviewProps } from './MessageSharePreview';

jest.mock('@/ui/pages/EdgeSwipeBackView', () => ({ EdgeSwipeBackView: 'SwipeBack' }));
jest.mock('@/platform/photoAlbum');
jest.mock('@/platform/shareFile');
jest.mock('@/platform/viewCapture');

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
  jest.resetAllMocks();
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

test('a refusal is explained, a failure is told', async () => {
  const alert = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  const onError = jest.fn();
  render(view({ onError }));
  jest.mocked(photosAllowed).mockResolvedValueOnce(false);
  press('Save to Photos');
  await waitFor(() => expect(alert).toHaveBeenCalled());
  expect(onError).not.toHaveBeenCalled();

  jest.mocked(captureView).mockRejectedValueOnce(new Error('too large'));
  await settle();
  press('Share');
  await waitFor(() => screen.getByText('Unable to share'));
  expect(onError).toHaveBeenCalledTimes(1);
});

test('closed or signed out meanwhile, nothing is saved or told', async () => {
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
