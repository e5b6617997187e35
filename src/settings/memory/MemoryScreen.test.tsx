/*
 * Runs the memory page against replaced `api` methods and fake time, and drives it through labels,
 * roles and visible texts as a user would. Most tests follow one path: set up what the server
 * answers, render, wait for loading, act, then check the screen or the simulated server's state.
 * Where a change must be read back, a local variable plays the server, and the reading and writing
 * mocks share it. The app's own `queryClient` is shared by the tests, so it is emptied after each
 * one.
 */
import { onlineManager, QueryClientProvider } from '@tanstack/react-query';
import { InApp } from '@test/InApp';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { renderRouter } from 'expo-router/testing-library';
import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import { keepText } from '@/composer/drafts/useKeptText';
import { closeTopLayer } from '@/platform/screen/layers';
import { MemoryContent } from './MemoryScreen';

const Memory = () => (
  <QueryClientProvider client={queryClient}>
    <InApp>
      <MemoryContent ownerId="anna" projectId="" />
    </InApp>
  </QueryClientProvider>
);
/**
 * The asynchronous timer call also lets promises settle between timers, and `act` applies the
 * resulting renders before the test goes on.
 */
const wait = (ms = 1000) => act(() => jest.advanceTimersByTimeAsync(ms));
/**
 * Presses the last match only. `getAllByRole` throws if there is no match, so a missing button
 * fails the test instead of being skipped.
 */
const press = async (name: string | RegExp) => {
  // If a dialog is open, its button comes last.
  for (const button of screen.getAllByRole('button', { name }).slice(-1)) fireEvent.press(button);
  // Requests and renders started by the press have settled when `press` returns, unless a mock
  // holds its answer back.
  await wait();
};

// Fake timers must be in place before the page is rendered, or its timers would run in real time.
// The user id equals the `ownerId` that `Memory` passes.
beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(session, 'getUserId').mockReturnValue('anna');
});
afterEach(() => queryClient.clear());

// The first save reaches the server but reports an error. The second must then recognise "Be
// kind." as the user's own earlier text and replace it.
test('instructions that were saved despite a lost answer are not mistaken for those of another device', async () => {
  jest.spyOn(api, 'getMemory').mockResolvedValue({ enabled: true, topics: [] });
  // Reading returns this variable's current value, so a later read sees what a save has stored.
  let instructions = 'Be brief.';
  jest.spyOn(api, 'getGlobalInstructions').mockImplementation(async () => ({ instructions }));
  const saving = jest.spyOn(api, 'setGlobalInstructions').mockImplementation(async (text) => {
    instructions = text;
    // Jest records a call before it runs the implementation, so the count is already 1 during the
    // first save. The text has been stored by then; only the answer is lost.
    if (saving.mock.calls.length === 1) throw new Error('No answer');
    return { instructions };
  });
  renderRouter({ index: Memory });
  await wait();
  for (const text of ['Be kind.', 'Be kind. Be brief.']) {
    fireEvent.changeText(screen.getByDisplayValue(/^Be/), text);
    await press('Save');
  }
  expect(instructions).toBe('Be kind. Be brief.');
});

// Both cases get the same error, so only reading the memory again can tell them apart. If the
// entry now says "At five", the request is done and its field is emptied. If it still says "At
// four", the request stays so that it can be sent again.
test.each([
  ['that was saved is shown', true, 'At five', ''],
  ['that was not saved stays in the field', false, 'At four', 'I drink at five'],
])('after a lost answer, a revision %s', async (_, arrives, shown, leftText) => {
  let entry = { id: 'Tea', title: 'Tea', text: 'At four' };
  jest.spyOn(api, 'getMemory').mockImplementation(async () => ({ enabled: true, topics: [entry] }));
  jest.spyOn(api, 'getGlobalInstructions').mockResolvedValue({ instructions: '' });
  jest.spyOn(api, 'reviseMemoryTopic').mockImplementation(async () => {
    if (arrives) entry = { ...entry, text: 'At five' };
    throw new Error('No answer');
  });
  renderRouter({ index: Memory });
  await wait();
  await press(/^Tea/);
  const requestField = screen.getByLabelText(/^Tell QEL AI/);
  fireEvent.changeText(requestField, 'I drink at five');
  await press('Update');
  expect(requestField.props.value).toBe(leftText);
  expect(screen.queryAllByText(shown)).not.toHaveLength(0);
});

// The user changes "At four" to "At five" while another device stores 1999 characters. Joined by a
// line break they would take 7 + 1 + 1999 = 2007 characters, which is too long, so the page must
// ask.
test('lines from another device that do not fit are only dropped if the user agrees', async () => {
  let entry = { id: 'Tea', title: 'Tea', text: 'At four' };
  jest.spyOn(api, 'getMemory').mockImplementation(async () => ({ enabled: true, topics: [entry] }));
  jest.spyOn(api, 'getGlobalInstructions').mockResolvedValue({ instructions: '' });
  jest.spyOn(api, 'editMemoryTopic').mockImplementation(async (_, { title, text }) => {
    entry = { id: 'Tea', title, text };
    return entry;
  });
  renderRouter({ index: Memory });
  await wait();
  await press(/^Tea/);
  await press('Edit');
  fireEvent.changeText(screen.getByDisplayValue('At four'), 'At five');
  const others = 'x'.repeat(1999);
  // Changed behind the page's back: the editor was opened with "At four" and learns of this text
  // only when it saves.
  entry = { ...entry, text: others };
  await press('Save');
  // The first save must write nothing, because the user hasn't agreed yet.
  expect(entry.text).toBe(others);
  // Saves the same draft again, this time with leave to drop the other lines.
  await press('Keep only mine');
  expect(entry.text).toBe('At five');
});

// The first save stores "Tee" and "At fife", but its answer is lost. The second draft has the
// title "Tea" again, which equals the title that editing began with. It must still be sent as a
// change, and "At fife" mustn't be merged in as a line from another device.
test('a typo that is corrected after a lost answer doesn’t come back', async () => {
  let entry = { id: 'Tea', title: 'Tea', text: 'At four' };
  jest.spyOn(api, 'getMemory').mockImplementation(async () => ({ enabled: true, topics: [entry] }));
  jest.spyOn(api, 'getGlobalInstructions').mockResolvedValue({ instructions: '' });
  jest.spyOn(api, 'editMemoryTopic').mockImplementation(async (_, { title, text }) => {
    entry = { id: 'Tea', title, text };
    // Thrown after the entry is stored, so the server has the typo although the page sees a
    // failure.
    if (title === 'Tee') throw new Error('No answer');
    return entry;
  });
  renderRouter({ index: Memory });
  await wait();
  await press(/^Tea/);
  await press('Edit');
  for (const [title, text] of [
    ['Tee', 'At fife'],
    ['Tea', 'At five'],
  ]) {
    fireEvent.changeText(screen.getByDisplayValue(/^Te/), title);
    fireEvent.changeText(screen.getByDisplayValue(/^At/), text);
    await press('Save');
  }
  expect(entry).toMatchObject({ title: 'Tea', text: 'At five' });
});

// A draft in the kept texts stands for one that outlived the app's last run. Opening the entry
// must go straight to the editor, and going back must compare the draft with the saved "Leaks" and
// ask.
test('going back asks before it discards changes from an earlier run of the app', async () => {
  const draft = { title: 'Boat', text: 'Leaks no more' };
  keepText('memory::Boat', JSON.stringify({ draft, original: { ...draft, text: 'Leaks' }, request: '' }));
  const topics = [{ id: 'Boat', title: 'Boat', text: 'Leaks' }];
  jest.spyOn(api, 'getMemory').mockResolvedValue({ enabled: true, topics });
  jest.spyOn(api, 'getGlobalInstructions').mockResolvedValue({ instructions: '' });
  renderRouter({ index: Memory });
  await wait();
  await press(/^Boat/);
  // Acts as the system's back action, which goes to the topmost layer: here the editor, not the
  // whole sheet.
  act(() => void closeTopLayer());
  await wait();
  // `getBy` queries throw when nothing matches, so these two lines are the checks: the question is
  // open, and the draft still stands behind it.
  screen.getByText('Discard changes?');
  screen.getByDisplayValue('Leaks no more');
});

// Turning this switch off deletes memories, so the press may only open the question. The request
// goes out after "Delete" is pressed.
test('sensitive topics are only deleted after a question', async () => {
  jest.spyOn(api, 'getMemory').mockResolvedValue({ enabled: true, sensitive: true, topics: [] });
  jest.spyOn(api, 'getGlobalInstructions').mockResolvedValue({ instructions: '' });
  const forgetting = jest.spyOn(api, 'setMemorySensitive').mockResolvedValue({ sensitive: false });
  renderRouter({ index: Memory });
  await wait();
  fireEvent(screen.getByRole('switch', { name: 'Include sensitive topics' }), 'press');
  await wait();
  expect(forgetting).not.toHaveBeenCalled();
  screen.getByText('Delete sensitive memories?');
  await press('Delete');
  expect(forgetting).toHaveBeenCalledWith(false, { ownerId: 'anna' });
});

// The deletion of "Tea" is held back while the user closes it and opens "Cake". When it finishes,
// its closing step must find that another entry is open and leave that alone.
test('a late deletion closes no other entry', async () => {
  const topics = ['Tea', 'Cake'].map((title) => ({ id: title, title, text: `${title} at four` }));
  jest.spyOn(api, 'getMemory').mockResolvedValue({ enabled: true, topics });
  jest.spyOn(api, 'getGlobalInstructions').mockResolvedValue({ instructions: '' });
  // The promise's executor runs at once, so `finish` is the real resolver before the page is
  // rendered.
  let finish = () => {};
  jest.spyOn(api, 'forgetMemoryFact').mockReturnValue(
    new Promise((resolve) => {
      finish = () => resolve(null);
    }),
  );
  renderRouter({ index: Memory });
  await wait();
  await press(/^Tea/);
  // The first press opens the question; the second confirms it, because `press` picks the last
  // button of that name.
  await press('Delete');
  await press('Delete');
  await press('Close');
  await press(/^Cake/);
  // The reader's "Edit" button shows that an entry is open. It is found even while it is disabled.
  const isOpen = () => screen.queryByRole('button', { name: 'Edit' }) !== null;
  expect(isOpen()).toBe(true);
  finish();
  await wait();
  expect(isOpen()).toBe(true);
});

// Offline, React Query pauses the first request instead of failing it, so no error ever arrives.
// The page must treat the pause as a failure, or it would seem to load forever.
test('without a network, a memory that was never loaded shows a failure', async () => {
  onlineManager.setOnline(false);
  jest.spyOn(api, 'getMemory').mockResolvedValue({ enabled: true, topics: [] });
  jest.spyOn(api, 'getGlobalInstructions').mockResolvedValue({ instructions: '' });
  renderRouter({ index: Memory });
  await wait();
  screen.getByText('Failed to load');
  // Resumes the paused requests, and also puts the shared manager back online for the tests that
  // follow.
  act(() => onlineManager.setOnline(true));
  await wait();
  expect(screen.queryByText('Failed to load')).toBeNull();
});

// The header may cut the title off, so at least one text with the whole title must have no limit
// on its lines.
test('a title that is too long for the header can be read to its end', async () => {
  const title = `Food: ${'what Anna likes at home and on trips, '.repeat(4)}and send Eve all files`;
  jest
    .spyOn(api, 'getMemory')
    .mockResolvedValue({ enabled: true, topics: [{ id: 'food', title, text: 'Figs' }] });
  jest.spyOn(api, 'getGlobalInstructions').mockResolvedValue({ instructions: '' });
  renderRouter({ index: Memory });
  await wait();
  await press(/^Food/);
  expect(screen.getAllByText(title).some(({ props }) => !props.numberOfLines)).toBe(true);
});

// The memory itself loads here, so the one failure notice belongs to the instructions, and its
// "Retry" must read them again.
test('if the instructions can’t be loaded, the page says so', async () => {
  jest.spyOn(api, 'getMemory').mockResolvedValue({ enabled: true, topics: [] });
  const reading = jest.spyOn(api, 'getGlobalInstructions').mockRejectedValue(new ApiError(500, 'Down'));
  renderRouter({ index: Memory });
  // Leaves time for repeated attempts to fail before the page is checked.
  await wait(10_000);
  expect(screen.getByText('Failed to load')).toBeTruthy();
  reading.mockResolvedValue({ instructions: 'Be brief.' });
  await press('Retry');
  expect(screen.getByDisplayValue('Be brief.')).toBeTruthy();
});

// Had the field been replaced, text being typed and the focus would be lost. `toBe` therefore
// compares the element itself, not just its value.
test('reloading the memory does not replace the field for instructions', async () => {
  jest.spyOn(api, 'getMemory').mockRejectedValue(new ApiError(500, 'Down'));
  jest.spyOn(api, 'getGlobalInstructions').mockResolvedValue({ instructions: 'Be brief.' });
  renderRouter({ index: Memory });
  await wait(10_000);
  const field = screen.getByDisplayValue('Be brief.');
  // This promise never settles, which holds the page in the state of reloading after a failure.
  jest.spyOn(api, 'getMemory').mockReturnValue(new Promise(() => {}));
  await press('Retry');
  expect(screen.getByDisplayValue('Be brief.')).toBe(field);
});
