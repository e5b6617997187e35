/*
 * Renders `useAttempt` alone and checks two things: how it handles overlapping, failing and
 * succeeding work, and how a visible error follows the language.
 */
import { act, renderHook } from '@testing-library/react-native';
import { applyLanguage } from '@/i18n/translation';
import { useAttempt } from './useAttempt';

test('presses during a request are ignored, and an error stays until the next try', async () => {
  const { result } = renderHook(() => useAttempt(() => 'Not saved'));
  const work = jest.fn(() => Promise.reject(new Error('offline')));
  await act(async () => {
    const first = result.current.attempt(work);
    // The first call is still pending, so this one resolves to false without calling `work`.
    expect(await result.current.attempt(work)).toBe(false);
    expect(await first).toBe(false);
  });
  expect(work).toHaveBeenCalledTimes(1);
  expect(result.current).toMatchObject({ busy: false, error: 'Not saved' });

  // Each accepted attempt clears the old error before its work starts, so success leaves null.
  await act(async () => expect(await result.current.attempt(async () => {})).toBe(true));
  expect(result.current.error).toBeNull();
});

test('a visible error is translated when the language changes', async () => {
  const { result } = renderHook(() => useAttempt());
  await act(async () => void (await result.current.attempt(() => Promise.reject(new Error()))));
  const inEnglish = result.current.error;
  act(() => applyLanguage('es'));
  expect(result.current.error).toMatch(/^Algo/);
  // A function is kept and called again for each new language; a plain string would stay as it
  // was.
  act(() => result.current.setError((t) => t('common.retry')));
  act(() => applyLanguage('en'));
  expect([inEnglish, result.current.error]).toEqual([expect.stringMatching(/^Something/), 'Retry']);
});
