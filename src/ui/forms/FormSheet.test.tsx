import { OnPhone } from '@test/OnPhone';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Backdrop } from '@/ui/sheets/Backdrop';
import { FormField } from './FormField';
import { FormSheet } from './FormSheet';

test.each([
  ['in a card', false],
  ['on a page', true],
])("a form %s can't be closed while it saves", (_, fullScreen) => {
  const [close, save, type] = [jest.fn(), jest.fn(), jest.fn()];
  const form = (busy: boolean) => (
    <FormSheet visible title="Project" onClose={close} onSave={save} busy={busy} fullScreen={fullScreen}>
      <FormField label="Name" value="Atlas" onChange={type} disabled={busy} />
    </FormSheet>
  );
  const pressAll = () => {
    fireEvent.changeText(screen.getByLabelText('Name'), 'Atlas 2');
    for (const button of screen.getAllByRole('button')) fireEvent.press(button);
    for (const around of screen.UNSAFE_queryAllByType(Backdrop)) fireEvent.press(around);
  };
  render(form(true), { wrapper: OnPhone });
  pressAll();
  expect([type, close, save].map((call) => call.mock.calls.length)).toEqual([0, 0, 0]);

  screen.rerender(form(false));
  pressAll();
  // `close` is called by the Cancel button and by the system's back gesture.
  expect([type, close, save].map((call) => call.mock.calls.length)).toEqual([1, 2, 1]);
});
