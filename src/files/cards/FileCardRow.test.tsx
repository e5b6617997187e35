import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { FileCardRow } from './FileCardRow';

test('a file can be downloaded without opening it, once at a time, and again after a failure', async () => {
  let fail = () => {};
  const download = jest.fn(
    () =>
      new Promise<boolean>((_, reject) => {
        fail = () => reject(new Error('no line'));
      }),
  );
  const open = jest.fn();
  render(
    <OnPhone>
      <ToastProvider>
        <FileCardRow name="Report.PDF" subtitle="Document · PDF" onOpen={open} onDownload={download} />
      </ToastProvider>
    </OnPhone>,
  );
  const press = () => fireEvent.press(screen.getByLabelText('Download'));
  press();
  press();
  expect([download.mock.calls.length, open.mock.calls.length]).toEqual([1, 0]);
  await act(async () => fail());
  expect(screen.getByText('File action failed. Please try again.')).toBeTruthy();
  press();
  expect(download).toHaveBeenCalledTimes(2);

  fireEvent.press(screen.getByRole('button', { name: 'Document · PDF' }));
  expect(open).toHaveBeenCalledTimes(1);
});
