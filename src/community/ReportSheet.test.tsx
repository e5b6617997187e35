/*
 * Exercises the report sheet through what a user meets on screen: radio rows, the text field,
 * buttons and messages. Only `onSubmit` is a mock, so the form, its error texts and its stored
 * drafts take part for real. The cases follow a report through failure and retry, through closing
 * while it is being sent, and through text that outlives the form.
 */
import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { ApiError } from '@/api/request/apiError';
import ReportSheet from './ReportSheet';

/**
 * Async `act` lets the promise that the press starts settle and render before the next line reads
 * the screen.
 */
const press = (name: string) => act(async () => fireEvent.press(screen.getByRole('button', { name })));
const choose = (name: string) => fireEvent.press(screen.getByRole('radio', { name }));

test('a failed report can be sent again, and changing it removes the error', async () => {
  // After the two queued rejections the bare mock returns undefined, so the third submission
  // counts as sent.
  const submit = jest
    .fn()
    .mockRejectedValueOnce(new Error('offline'))
    .mockRejectedValueOnce(new ApiError(404, ''));
  render(<ReportSheet visible about="room" onClose={() => {}} onSubmit={submit} />, { wrapper: OnPhone });
  fireEvent.changeText(screen.getByLabelText('Details (optional)'), '  ');
  await press('Submit');
  expect(submit).not.toHaveBeenCalled();

  choose('Fraud or spam');
  await press('Submit');
  screen.getByText('Submission failed. Try again.');
  await press('Retry');
  screen.getByText('This content is no longer available.');
  choose('Other');
  expect(screen.queryByText('This content is no longer available.')).toBeNull();
  await press('Submit');
  // The details were two spaces, and none of the reports carries them.
  expect(submit.mock.calls).toEqual([[{ reason: 'fraud' }], [{ reason: 'fraud' }], [{ reason: 'other' }]]);
  screen.getByText('Submitted');
});

test('a reopened sheet is empty, even while the report before is being sent', async () => {
  // Replaced by the promise's `resolve` once the sheet submits, so the test decides when the
  // response comes.
  let arrive = () => {};
  const sheet = (visible: boolean) => (
    <ReportSheet
      visible={visible}
      about="room"
      onClose={() => {}}
      onSubmit={() => new Promise<void>((resolve) => (arrive = resolve))}
    />
  );
  render(sheet(true), { wrapper: OnPhone });
  choose('Impersonation');
  await press('Submit');
  screen.rerender(sheet(false));
  screen.rerender(sheet(true));
  // The response belongs to the first form, which is gone by now. The new one must stay untouched.
  await act(async () => arrive());
  expect(screen.getByRole('radio', { name: 'Impersonation' })).not.toBeChecked();
  expect(screen.getByRole('button', { name: 'Submit' })).toBeDisabled();
});

test('unsent details are kept for the next report about the same item', async () => {
  const submit = jest.fn().mockResolvedValue(null);
  const details = () => screen.getByLabelText('Details (optional)');
  const open = (about: string) =>
    render(<ReportSheet visible about={about} onClose={() => {}} onSubmit={submit} />, { wrapper: OnPhone });
  // Unmounting drops all component state, so text that reappears must come from the stored draft.
  const reopen = (about: string) => {
    screen.unmount();
    open(about);
  };
  open('post');
  fireEvent.changeText(details(), 'It sells a pill');
  reopen('comment');
  expect(details()).toHaveDisplayValue('');
  reopen('post');
  expect(details()).toHaveDisplayValue('It sells a pill');

  choose('Fraud or spam');
  await press('Submit');
  expect(submit).toHaveBeenCalledWith({ reason: 'fraud', details: 'It sells a pill' });
  reopen('post');
  expect(details()).toHaveDisplayValue('');
});
