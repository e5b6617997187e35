import { act, renderHook } from '@testing-library/react-native';
import { useAttempt } from './useAttempt';

test('a second press waits for nothing and does nothing; a failure leaves its sentence until the next try', async () => {
  const { result } = renderHook(() => useAttempt(() => 'Not saved'));
  const work = jest.fn(() => Promise.reject(new Error('offline')));
  await act(async () => {
    const first = result.current.attempt(work);
    expect(await result.current.attempt(work)).toBe(false);
    expect(await first).toBe(false);
  });
  expect(work).toHaveBeenCalledTimes(1);
  expect(result.current).toMatchObject({ busy: false, error: 'Not saved' });

  await act(async () => expect(await result.current.attempt(async () => {})).toBe(true));
  expect(result.current.error).toBeNull();
});
