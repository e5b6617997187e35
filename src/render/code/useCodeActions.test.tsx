/*
 * Renders a `CodeBlock` and presses its buttons by their English labels, with mocks in place of
 * the clipboard, file sharing and the export request. Fake timers let a test step through the time
 * for which a label stays changed. `press` lets pending promises finish and `wait` moves the
 * clock, so each test decides which of the two comes next.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { api } from '@/api/api';
import { shareGeneratedFile } from '@/files/saving/generatedFiles';
import { applyLanguage } from '@/i18n/translation';
import { copyText } from '@/platform/system/clipboard';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { CodeBlock } from './CodeBlock';

jest.mock('@/platform/screen/haptics', () => ({ copiedAsync: jest.fn() }));
jest.mock('@/platform/system/clipboard', () => ({ copyText: jest.fn(async () => {}) }));
jest.mock('@/files/saving/generatedFiles', () => ({ shareGeneratedFile: jest.fn(async () => {}) }));

/**
 * The line feed at the end shows the difference between the actions: copying drops it, an export
 * sends the code with it.
 */
const DECK = '<link href="reveal.css">\n\n  <b>“x”</b>\n';
const exported = jest.spyOn(api, 'exportPresentation');

beforeEach(() => {
  jest.useFakeTimers();
  // This forgets the calls but keeps implementations, so an answer set with `mockResolvedValue`
  // lasts into later tests until they set their own.
  jest.clearAllMocks();
  applyLanguage('en');
});
afterEach(() => jest.useRealTimers());

const show = (code = DECK) =>
  render(<CodeBlock code={code} lang="HTML" conversationId="c" />, { wrapper: ThemeProvider });
const press = async (name: string) => {
  fireEvent.press(screen.getByText(name));
  // The empty async `act` lets the promises behind the press settle and React draw the result
  // before the test looks at the screen.
  await act(async () => {});
};
const wait = (ms: number) => act(() => jest.advanceTimersByTime(ms));

test('copying takes the current code without its last line break', async () => {
  const { rerender } = show('a');
  rerender(<CodeBlock code={DECK} lang="html" />);
  await press('Copy');
  expect(copyText).toHaveBeenCalledWith(DECK.slice(0, -1));
  wait(1400);
  // The second copy starts the 1500 ms anew: the label still stands 1400 ms later, which is 2800
  // ms after the first copy, and goes after 100 ms more.
  await press('Copied');
  wait(1400);
  screen.getByText('Copied');
  wait(100);
  screen.getByText('Copy');
});

test('nothing says "copied" when the system refuses', async () => {
  jest.mocked(copyText).mockRejectedValueOnce(new Error('no'));
  show();
  await press('Copy');
  screen.getByText('Copy');
});

test('one export gives both files, and a failed export is repeated', async () => {
  exported.mockRejectedValueOnce(new Error('no'));
  exported.mockResolvedValue({ pptx: { path: 'out/a.pptx' }, pdf: { path: 'out/a.pdf' } });
  show();
  await press('PDF');
  screen.getByText('Export failed');
  // The failure replaces the PPTX label for 2000 ms, so the button can't be found by that name any
  // sooner.
  wait(2000);
  await press('PPTX');
  await press('PDF');
  // Three presses make two requests: the failed one is forgotten, and the last press uses the
  // answer to the second.
  expect(exported.mock.calls).toEqual([
    ['c', DECK],
    ['c', DECK],
  ]);
  expect(jest.mocked(shareGeneratedFile).mock.calls).toEqual([
    ['c', 'out/a.pptx', 'a.pptx'],
    ['c', 'out/a.pdf', 'a.pdf'],
  ]);
});

test("copying the code doesn't interrupt an export", async () => {
  // A promise that never settles keeps the export running for the whole test.
  exported.mockReturnValue(new Promise(() => {}));
  show();
  await press('PPTX');
  await press('Copy');
  screen.getByText('Exporting…');
  screen.getByText('Copied');
});

test('slides are exported again when their code has changed', async () => {
  exported.mockResolvedValue({ pptx: { path: 'out/a.pptx' } });
  const { rerender } = show();
  await press('PPTX');
  rerender(<CodeBlock code={`${DECK}<p>`} lang="html" conversationId="c" />);
  await press('PPTX');
  expect(exported.mock.calls.map(([, code]) => code)).toEqual([DECK, `${DECK}<p>`]);
});
