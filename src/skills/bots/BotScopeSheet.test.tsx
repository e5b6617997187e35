/*
 * Tests how the sheet turns a choice of connectors into the value it saves, and what stays on
 * screen when saving fails. The connector list is put into the query cache beforehand.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { InApp } from '@test/InApp';
import { fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { session } from '@/api/session/session';
import { queryClient } from '@/cache/queryClient';
import { BotScopeSheet } from './BotScopeSheet';

beforeEach(() => {
  // The key of the cached list ends with the user's id, so the mocked id and the key have to
  // agree.
  jest.spyOn(session, 'getUserId').mockReturnValue('u');
  queryClient.setQueryData(['connectors', 'u'], {
    platforms: [
      { id: 'sea', name_zh: '海', connected: true },
      { id: 'sky', name_en: 'Sky', connected: true },
      { id: 'off', name_en: 'Off', connected: false },
    ],
  });
});
// The client is shared by the whole app, so its data would otherwise carry over into the next
// test.
afterEach(() => queryClient.clear());

const show = (bot: object, onSave: (scope: unknown) => Promise<unknown>, onClose = jest.fn()) =>
  render(
    <QueryClientProvider client={queryClient}>
      <BotScopeSheet bot={{ id: 'b', ...bot }} scope="connectors" onClose={onClose} onSave={onSave} />
    </QueryClientProvider>,
    { wrapper: InApp },
  );

test('chooses single connectors instead of all, also one without a name in this language', async () => {
  const save = jest.fn(async () => {});
  const close = jest.fn();
  // Null stands for all connectors, which is why no checkbox shows until the switch is pressed.
  show({ connector_ids: null }, save, close);
  expect(screen.queryByRole('checkbox')).toBeNull();
  fireEvent.press(screen.getByRole('switch'));
  fireEvent.press(screen.getByRole('checkbox', { name: '海' }));
  fireEvent.press(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(close).toHaveBeenCalled());
  // Only the pressed connector is saved: turning the switch off does not preselect `sky`, though
  // it is connected too.
  expect(save).toHaveBeenCalledWith({ connector_ids: ['sea'] });
});

test('a connector that no longer exists can be removed; a failure keeps the selection', async () => {
  const save = jest.fn(async () => Promise.reject(new Error('no')));
  // `gone` is missing from the cached list, so its name can only come from the assistant's own
  // `connectors`.
  show({ connector_ids: ['gone', 'sky'], connectors: [{ id: 'gone', name: 'Old one' }] }, save);
  fireEvent.press(screen.getByRole('checkbox', { name: 'Old one', checked: true }));
  fireEvent.press(screen.getByRole('button', { name: 'Save' }));
  await screen.findByText('Failed to save');
  expect(save).toHaveBeenCalledWith({ connector_ids: ['sky'] });
  // The sheet is still open after the failure, with the choice as the user left it.
  expect(screen.getByRole('checkbox', { name: 'Sky', checked: true })).toBeTruthy();
});
