/*
 * Tests a card from the output of a tool call to the text that its copy button puts on the
 * clipboard. `step` wraps a card the way a tool returns it, `uiCardsOf` reads it, and `show`
 * renders it under a fixed id. The inputs are remembered outside the component, so they are
 * cleared before each test.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { applyLanguage } from '@/i18n/translation';
import { copyText } from '@/platform/system/clipboard';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { UICard } from './UICard';
import { forgetCardInputs, uiCardsOf } from './uiCards';

jest.mock('@/platform/screen/haptics', () => ({ selectionAsync: jest.fn(), copiedAsync: jest.fn() }));
// Has to return a promise that resolves, because the button awaits it before it shows success.
jest.mock('@/platform/system/clipboard', () => ({ copyText: jest.fn(async () => {}) }));

const step = (card: unknown, status = 'shown') => ({
  id: '1',
  name: 'show_card',
  output: JSON.stringify({ status, card }),
});
/**
 * Holds broken parts on purpose: an input without an id and a row that is no object must vanish
 * while the rest stays usable. The value '2' belongs to the option 2, and the input without a type
 * acts as a switch.
 */
const card = {
  title: 'T',
  inputs: [
    { id: 'a', type: 'number', label: 'A', value: 3, min: 0, max: 10 },
    { type: 'number', label: 'without a name' },
    { id: 'b', type: 'stepper', label: 'B', value: 0, min: 0, step: 0.5 },
    { id: 'c', type: 'choice', label: 'C', value: '2', options: [{ value: 1, label: 'one' }, { value: 2 }] },
    { id: 'd', label: 'D', value: false },
  ],
  rows: [{ label: 'Sum', value: '=a + b', suffix: ' m' }, { label: 'D too', value: '=d' }, 'nonsense'],
};

function show() {
  applyLanguage('en');
  const [found] = uiCardsOf([step(card)]);
  if (!found) throw new Error('No card');
  return render(<UICard card={found.card} cardId="reply:1" />, { wrapper: ThemeProvider });
}
const press = (name: string) => fireEvent.press(screen.getByLabelText(name));
const copied = async () => {
  press('Copy result');
  // Lets the awaited copy finish and its state update happen inside `act`.
  await act(async () => {});
  return jest.mocked(copyText).mock.lastCall?.[0].split('\n');
};

beforeEach(() => {
  jest.useFakeTimers();
  forgetCardInputs();
});
afterEach(() => jest.useRealTimers());

// The last case shows that `public_name` counts more than `name`, which is still show_card there.
test.each([
  ['not shown', step(card, 'failed')],
  ['no card', step(null)],
  ['no rows', step({ title: 'T', rows: ['nonsense'] })],
  ['another tool', { ...step(card), public_name: 'web_search' }],
])('no calculator: %s', (_, found) => {
  expect(uiCardsOf([found])).toEqual([]);
});

// 25 is beyond the max of 10, yet the sum uses it until the field loses focus. B stays at its min
// of 0 with the first press and goes to 0.5 with the second, so the sum ends as 10 + 0.5.
test('rows are computed from the inputs, which a card keeps when it mounts again', async () => {
  const shown = show();
  const field = screen.getByLabelText('A');
  fireEvent.changeText(field, '25');
  expect(screen.getByText('25 m')).toBeTruthy();
  fireEvent(field, 'blur');
  expect(field.props.value).toBe('10');

  press('B −');
  press('B +');
  press('D');
  fireEvent.press(screen.getByRole('radio', { name: 'one', checked: false }));
  shown.unmount();

  show();
  expect(await copied()).toEqual(['T', 'A: 10', 'B: 0.5', 'C: one', 'D: ✓', 'Sum: 10.5 m', 'D too: ✓']);
});
