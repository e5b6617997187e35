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
const ask: AskQuestion = { id: '1', ...way, questions: [way, sights] };

const press = (name: string) => fireEvent.press(screen.getByText(name));
const wait = (ms: number) => act(() => jest.advanceTimersByTime(ms));
const questionIs = (text: string) => expect(screen.getByRole('header')).toHaveTextContent(text);

beforeEach(() => {
  jest.useFakeTimers();
  applyLanguage('en');
});
afterEach(() => jest.useRealTimers());

const show = (given: AskQuestion, saved?: AskFormState, onSend = jest.fn(async () => true)) => {
  const onKeep = jest.fn();
  const form = render(<AskQuestionForm ask={given} saved={saved} onDraftChange={onKeep} onSend={onSend} />, {
    wrapper: ThemeProvider,
  });
  return { ...form, onSend, kept: (): AskFormState => onKeep.mock.lastCall[0] };
};

test('a choice leads on by itself, several are sent in the order offered, with what was typed', async () => {
  const { onSend } = show(ask);
  press('Boat');
  wait(220);
  questionIs('Sights?');
  press('C');
  press('A');
  press('Other…');
  fireEvent.changeText(screen.getByPlaceholderText('Other…'), ' Gardens ');
  press('Send');
  press('A');
  await act(async () => {});
  expect(onSend.mock.calls).toEqual([['Way?\nBoat\n\nSights?\nA, C, Gardens']]);
});

test('a form built anew goes on where it was; one for other questions starts afresh', () => {
  const first = show(ask);
  press('Train');
  press('Next');
  const kept = first.kept();
  first.unmount();

  show(ask, kept);
  questionIs('Sights?');
  press('Back');
  expect(screen.getByRole('radio', { name: 'Train', checked: true })).toBeTruthy();
  screen.unmount();

  show({ id: '2', ...sights }, kept);
  expect(screen.queryByRole('checkbox', { checked: true })).toBeNull();
});

test('typing takes the place of the one choice, a choice that of the typing', async () => {
  const { onSend } = show({ id: '1', ...way });
  press('Boat');
  press('Other…');
  const field = screen.getByPlaceholderText('Other…');
  fireEvent.changeText(field, 'Swim');
  expect(screen.queryByRole('radio', { checked: true })).toBeNull();
  press('Boat');
  expect(screen.getByRole('radio', { name: 'Boat', checked: true })).toBeTruthy();
  fireEvent(field, 'focus');
  press('Send');
  expect(onSend).toHaveBeenCalledWith('Swim');
  await act(async () => {});
});

test('what fails to be sent stays for another try', async () => {
  const { onSend } = show({ id: '1', ...way }, undefined, jest.fn().mockRejectedValue(new Error('offline')));
  press('Skip');
  expect(onSend).toHaveBeenCalledWith('Skipped');
  await act(async () => {});
  press('Boat');
  press('Send');
  expect(onSend).toHaveBeenLastCalledWith('Boat');
  await act(async () => {});
});

test('formulas and bold words read as text, and go back as they were written', async () => {
  const options = ['$\\frac{1}{3}$', '**$x^3$**'];
  const sum: AskQuestion = { id: '1', question: '计算 $\\int_0^1 x^2\\,dx$', options, multiple: false };
  const { onSend } = show(sum);
  questionIs('计算 ∫₀¹ x² dx');
  press('x³');
  press('Send');
  expect(onSend).toHaveBeenCalledWith('**$x^3$**');
  await act(async () => {});
  for (const [answer, shown] of [
    ['**$x^3$**', 'x³'],
    ['My **own** $x^3$', 'My **own** $x^3$'],
  ] as const) {
    screen.unmount();
    render(<AskAnsweredRow ask={sum} answer={answer} expanded />, { wrapper: ThemeProvider });
    expect(screen.getByText(shown)).toBeTruthy();
  }
});

test('the folded record tells what was answered, and what was not', () => {
  render(<AskAnsweredRow ask={ask} answer={'Way?\nSkipped'} />, { wrapper: ThemeProvider });
  fireEvent.press(screen.getByRole('button', { name: 'Info collected', expanded: false }));
  expect(screen.getByText('Skipped')).toBeTruthy();
  expect(screen.getByText('No answer')).toBeTruthy();
  screen.rerender(<AskAnsweredRow ask={ask} answer={null} />);
  expect(screen.getByText('A / B / C')).toBeTruthy();
});
