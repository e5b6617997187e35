import { QueryClientProvider } from '@tanstack/react-query';
import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { queryClient } from '@/cache/queryClient';
import { ModelPicker } from './ModelPicker';

const CLAUDE = 'claude:claude-opus-5-5';

const InApp = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>
    <OnPhone>{children}</OnPhone>
  </QueryClientProvider>
);

afterEach(() => queryClient.clear());

function show({ model = CLAUDE, effort = 'high', asks = false } = {}) {
  const steps: string[] = [];
  const picker = (chosen: string, level: string) => (
    <ModelPicker
      compact
      model={chosen}
      reasoningEffort={level}
      onModeChange={(nextModel, nextEffort) => {
        steps.push(`${nextModel} ${nextEffort}`);
        if (!asks) rerender(picker(nextModel, nextEffort));
      }}
      confirmsChange={() => asks}
      onIgnite={() => steps.push('ignite')}
    />
  );
  const { rerender } = render(picker(model, effort), { wrapper: InApp });
  return steps;
}

const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));
const setEffort = (actionName: 'increment' | 'decrement', times: number) => {
  // The slider ignores touches until it knows its width.
  act(() => screen.getByLabelText('Effort').props.onLayout({ nativeEvent: { layout: { width: 300 } } }));
  for (let i = 0; i < times; i += 1)
    fireEvent(screen.getByLabelText('Effort'), 'accessibilityAction', { nativeEvent: { actionName } });
};

test('another model keeps the chosen effort or the nearest one that it offers', () => {
  const steps = show({ effort: 'ultra' });
  press('Ultra');
  fireEvent.press(screen.getByRole('radio', { name: 'DeepSeek V4.1 Flash' }));
  expect(screen.queryByRole('radio')).toBeNull();
  press('Max');
  fireEvent.press(screen.getByRole('radio', { checked: true }));
  expect(steps).toEqual(['deepseek:deepseek-v4.1-flash-1017 max']);
});

test('the default model has no choice of effort', () => {
  show({ model: 'palvu:x' });
  press('Choose model');
  expect(screen.queryByRole('button', { name: /^Effort/ })).toBeNull();
});

test.each([
  ['stays on it', 0, ['xhigh', 'max', 'ultra', 'ignite']],
  ['goes back from it', 1, ['xhigh', 'max', 'ultra', 'max']],
])(
  'the ring animation starts when the sheet closes with the highest effort: the user %s',
  (_, back, expected) => {
    const steps = show();
    press(/^Choose model/);
    press('Effort');
    setEffort('increment', 3);
    setEffort('decrement', back);
    fireEvent(screen.getByLabelText('Effort'), 'accessibilityEscape');
    press(/^(Ultra|Max)$/);
    expect(steps.map((step) => step.replace(`${CLAUDE} `, ''))).toEqual(expected);
  },
);

test('the sheet closes before the host asks for confirmation', () => {
  const steps = show({ asks: true });
  press(/^Choose model/);
  press('Effort');
  setEffort('increment', 1);
  expect(steps).toEqual([`${CLAUDE} xhigh`]);
  expect(screen.queryByLabelText('Effort')).toBeNull();
});
