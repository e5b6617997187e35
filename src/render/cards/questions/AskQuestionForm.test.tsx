/*
 * Drives the question form as a user would, through presses, typing and focus, and checks the text
 * that reaches `onSend`. It covers moving between questions, saved drafts, the free text field,
 * failed sending and markdown, and also how the answered row displays the results. Timers are
 * fake, so the delay before the next question passes only when a test advances it.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { applyLanguage } from '@/i18n/translation';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { AskAnsweredRow } from './AskAnsweredRow';
import { AskQuestionForm } from './AskQuestionForm';
import type { AskFormState } from './askDrafts';
import type { AskItem, AskQuestion } from './askRecords';

jest.mock('@/platform/screen/haptics', () => ({ selectionAsync: jest.fn() }));

const way: AskItem = { question: 'Way?', options: ['Boat', 'Train'], multiple: false };
const sights: AskItem = { question: 'Sights?', options: ['A', 'B', 'C'], multiple: true };
/**
 * The fields of the first question are repeated at the top level, next to the full list in
 * `questions`.
 */
const ask: AskQuestion = { id: '1', ...way, questions: [way, sights] };

const press = (name: string) => fireEvent.press(screen.getByText(name));
const wait = (ms: number) => act(() => jest.advanceTimersByTime(ms));
const questionIs = (text: string) => expect(screen.getByRole('header')).toHaveTextContent(text);

beforeEach(() => {
  jest.useFakeTimers();
  applyLanguage('en');
});
afterEach(() => jest.useRealTimers());

const show = (question: AskQuestion, saved?: AskFormState, onSend = jest.fn(async () => true)) => {
  const onDraftChange = jest.fn();
  const form = render(
    <AskQuestionForm ask={question} saved={saved} onDraftChange={onDraftChange} onSend={onSend} />,
    {
      wrapper: ThemeProvider,
    },
  );
  // `kept` returns the state last reported by the form, as a parent would save it. It needs at
  // least one change before, because `lastCall` is undefined until then.
  return { ...form, onSend, kept: (): AskFormState => onDraftChange.mock.lastCall[0] };
};

test('a single choice opens the next question, and several choices are sent in the order of the options', async () => {
  const { onSend } = show(ask);
  press('Boat');
  // Choosing "Boat" does not open the next question at once; the form does so after a short delay.
  wait(220);
  questionIs('Sights?');
  press('C');
  press('A');
  press('Other…');
  fireEvent.changeText(screen.getByPlaceholderText('Other…'), ' Gardens ');
  press('Send');
  // This press comes while the answer is being sent, so it must not change anything. C was pressed
  // before A, yet the text has A first, and the spaces around "Gardens" are gone.
  press('A');
  await act(async () => {});
  expect(onSend.mock.calls).toEqual([['Way?\nBoat\n\nSights?\nA, C, Gardens']]);
});

test('a saved draft is restored, but not for other questions', () => {
  const first = show(ask);
  press('Train');
  // Moves on without waiting for the delay, so the saved state holds both the choice and the
  // position at the second question.
  press('Next');
  const kept = first.kept();
  first.unmount();

  show(ask, kept);
  questionIs('Sights?');
  press('Back');
  expect(screen.getByRole('radio', { name: 'Train', checked: true })).toBeTruthy();
  screen.unmount();

  // The draft was kept for a different list of questions, so the form must start with nothing
  // checked.
  show({ id: '2', ...sights }, kept);
  expect(screen.queryByRole('checkbox', { checked: true })).toBeNull();
});

test('for a single choice, either the option or the typed text is the answer', async () => {
  const { onSend } = show({ id: '1', ...way });
  press('Boat');
  press('Other…');
  const field = screen.getByPlaceholderText('Other…');
  fireEvent.changeText(field, 'Swim');
  expect(screen.queryByRole('radio', { checked: true })).toBeNull();
  press('Boat');
  expect(screen.getByRole('radio', { name: 'Boat', checked: true })).toBeTruthy();
  // Focusing alone brings back the typed "Swim" as the answer, although "Boat" was chosen after
  // it. With one question, the answer is sent without the question text.
  fireEvent(field, 'focus');
  press('Send');
  expect(onSend).toHaveBeenCalledWith('Swim');
  await act(async () => {});
});

test('answers stay in the form if sending fails', async () => {
  const { onSend } = show({ id: '1', ...way }, undefined, jest.fn().mockRejectedValue(new Error('offline')));
  // Skipping the only question sends right away. Once the rejection has settled, the form must
  // accept a choice and send again.
  press('Skip');
  expect(onSend).toHaveBeenCalledWith('Skipped');
  await act(async () => {});
  press('Boat');
  press('Send');
  expect(onSend).toHaveBeenLastCalledWith('Boat');
  await act(async () => {});
});

test('formulas and bold text are shown as plain text, but sent as markdown', async () => {
  const options = ['$\\frac{1}{3}$', '**$x^3$**'];
  const sum: AskQuestion = { id: '1', question: '计算 $\\int_0^1 x^2\\,dx$', options, multiple: false };
  const { onSend } = show(sum);
  questionIs('计算 ∫₀¹ x² dx');
  press('x³');
  press('Send');
  expect(onSend).toHaveBeenCalledWith('**$x^3$**');
  await act(async () => {});
  // The first answer equals an option and loses its markdown. The second was typed by the user, so
  // its asterisks and dollar signs stay.
  for (const [answer, shown] of [
    ['**$x^3$**', 'x³'],
    ['My **own** $x^3$', 'My **own** $x^3$'],
  ] as const) {
    screen.unmount();
    render(<AskAnsweredRow ask={sum} answer={answer} expanded />, { wrapper: ThemeProvider });
    expect(screen.getByText(shown)).toBeTruthy();
  }
});

test('an answered question unfolds to its answers', () => {
  // The answer covers just the first question, so the second one shows "No answer".
  render(<AskAnsweredRow ask={ask} answer={'Way?\nSkipped'} />, { wrapper: ThemeProvider });
  fireEvent.press(screen.getByRole('button', { name: 'Info collected', expanded: false }));
  expect(screen.getByText('Skipped')).toBeTruthy();
  expect(screen.getByText('No answer')).toBeTruthy();
  // The row stays open because its own state survives the new props. With a null answer it lists
  // the options instead.
  screen.rerender(<AskAnsweredRow ask={ask} answer={null} />);
  expect(screen.getByText('A / B / C')).toBeTruthy();
});
