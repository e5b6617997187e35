import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen, within } from '@testing-library/react-native';
import { useEffect, useState } from 'react';
import { closeTopLayer, PageInFront } from '@/platform/screen/layers';
import { PromptSheet } from '@/ui/forms/PromptSheet';
import { useToast } from '@/ui/notices/useToast';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { afterSheetClose } from './afterSheetClose';
import { ConfirmSheet } from './ConfirmSheet';
import { StableModal } from './StableModal';
import { dragCloses } from './useSheetMotion';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const pressTwiceAtOnce = (name: string) => {
  const button = screen.getByRole('button', { name });
  const tap = { nativeEvent: { pageX: 300, pageY: 700 } };
  act(() => {
    fireEvent.press(button, tap);
    fireEvent.press(button, tap);
  });
};

test.each([
  ['hidden', false, true],
  ['unmounted while open', true, false],
])('a modal that is %s reports its dismissal once, and later steps wait for that', (_, visible, there) => {
  const steps: string[] = [];
  const { rerender, unmount } = render(<StableModal onDismiss={() => steps.push('outdated')} />);
  const newest = <StableModal visible={visible} onDismiss={() => steps.push('gone')} />;
  rerender(newest);
  if (!there) unmount();
  afterSheetClose(() => steps.push('next'));
  act(() => jest.advanceTimersByTime(200));
  expect(steps).toEqual([]);
  act(() => jest.runAllTimers());
  expect(steps).toEqual(['gone', 'next']);
});

test('without a closing modal, the step runs in the next task', () => {
  const next = jest.fn();
  afterSheetClose(next);
  expect(next).not.toHaveBeenCalled();
  jest.advanceTimersByTime(0);
  expect(next).toHaveBeenCalledTimes(1);
});

test('a confirm sheet closes before its action runs, once for a double tap', () => {
  const steps: string[] = [];
  render(
    <ConfirmSheet
      visible
      title="Delete this chat?"
      confirmLabel="Delete"
      onClose={() => steps.push('close')}
      onConfirm={() => steps.push('delete')}
    />,
    { wrapper: OnPhone },
  );
  pressTwiceAtOnce('Delete');
  expect(steps).toEqual(['close', 'delete']);
  fireEvent.press(screen.getByRole('button', { name: 'Cancel' }));
  expect(steps).toEqual(['close', 'delete', 'close']);
});

function Rename({ save }: { save: (name: string) => void }) {
  const [state, setState] = useState<'open' | 'saving' | 'failed' | 'closed'>('open');
  return (
    <>
      <PromptSheet
        visible={state !== 'closed'}
        title="Name"
        initialValue="Atlas"
        confirmLabel="Save"
        busy={state === 'saving'}
        error={state === 'failed' ? 'Not saved' : undefined}
        onClose={() => setState('closed')}
        onSubmit={(name) => {
          save(name);
          setState('saving');
          setTimeout(() => setState('failed'), 1000);
        }}
      />
      <StableModal visible={state === 'closed'} onShow={() => setState('open')} testID="reopen" />
    </>
  );
}

test('a prompt submits the trimmed text once, keeps it after a failure, and is reset when shown again', () => {
  const save = jest.fn();
  render(<Rename save={save} />, { wrapper: OnPhone });
  const input = () => screen.getByLabelText('Name');
  fireEvent.changeText(input(), '  ');
  expect(screen.getByRole('button', { name: 'Save' })).toBeDisabled();

  fireEvent.changeText(input(), ' Atlas two ');
  pressTwiceAtOnce('Save');
  fireEvent(input(), 'submitEditing');
  expect(save.mock.calls).toEqual([['Atlas two']]);

  act(() => jest.advanceTimersByTime(1000));
  expect(screen.getByRole('alert')).toHaveTextContent('Not saved');
  expect(input()).toHaveProp('value', ' Atlas two ');

  fireEvent.press(screen.getByRole('button', { name: 'Cancel' }));
  fireEvent(screen.getByTestId('reopen'), 'show');
  expect(input()).toHaveProp('value', 'Atlas');
});

test.each([
  ['far enough', 56, 0, true],
  ['too short', 55, 0.9, false],
  ['short but fast', 20, 1, true],
])('a sheet dragged %s (%i points, speed %f) closes: %s', (_, dy, vy, closes) =>
  expect(dragCloses({ dy, vy })).toBe(closes),
);

function Failure() {
  const toast = useToast();
  useEffect(() => toast.error('Not saved'), [toast]);
  return null;
}

test('a sheet takes Back and toasts only while its page is in front', () => {
  const close = jest.fn();
  const app = (isInFront: boolean) => (
    <ToastProvider>
      <PageInFront value={isInFront}>
        <StableModal testID="sheet" onRequestClose={close} />
      </PageInFront>
      <Failure />
    </ToastProvider>
  );
  const hasToast = () => within(screen.getByTestId('sheet')).queryByText('Not saved') !== null;
  const { rerender } = render(app(true), { wrapper: OnPhone });
  expect([closeTopLayer(), close.mock.calls.length, hasToast()]).toEqual([true, 1, true]);
  rerender(app(false));
  expect([closeTopLayer(), close.mock.calls.length, hasToast()]).toEqual([false, 1, false]);
  screen.getByText('Not saved');
});
