import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { ApiError } from '@/api/request/apiError';
import { SharePasswordCard } from './SharePasswordCard';

test('a password is sent once and without spaces around it, and a refusal is explained', async () => {
  let refuse = (_: ApiError) => {};
  const unlock = jest.fn(() => new Promise((_, reject) => (refuse = reject)));
  render(<SharePasswordCard title={null} onSubmit={unlock} />, { wrapper: OnPhone });
  screen.getByText('A password is needed to open this');
  const field = screen.getByLabelText('Enter password');

  fireEvent.changeText(field, '   ');
  fireEvent(field, 'submitEditing');
  expect(unlock).not.toHaveBeenCalled();

  fireEvent.changeText(field, ' k3m9 ');
  fireEvent(field, 'submitEditing');
  fireEvent.press(screen.getByRole('button', { name: 'Open' }));
  expect(unlock.mock.calls).toEqual([['k3m9']]);

  await act(async () => refuse(new ApiError(429, 'No', { code: 'APP_PASSWORD_LOCKED' }, 90)));
  screen.getByText('Too many tries. Try again in 2 min.');
  expect(field).toHaveProp('value', ' k3m9 ');
  fireEvent.changeText(field, 'k3m8');
  expect(screen.queryByText('Too many tries. Try again in 2 min.')).toBeNull();
});
