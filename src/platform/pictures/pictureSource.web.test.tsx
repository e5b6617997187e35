/*
 * Checks that a view which goes away early doesn't revoke the blob address it was given.
 */
import { act, renderHook } from '@testing-library/react-native';
import { usePictureSource } from './pictureSource.web';

test('a picture of the device that was left before it showed can still be shown by others', async () => {
  const realFetch = globalThis.fetch;
  // Never answers and fails only on abort, so the request is still under way at `unmount`.
  globalThis.fetch = (_, options) =>
    new Promise((_resolve, reject) => options?.signal?.addEventListener('abort', reject));
  const revoked = jest.spyOn(URL, 'revokeObjectURL').mockReturnValue();
  const { unmount } = renderHook(() => usePictureSource({ uri: 'blob:photo' }));
  unmount();
  // Lets the handlers of the aborted request run before the check.
  await act(async () => {});
  expect(revoked).not.toHaveBeenCalledWith('blob:photo');
  globalThis.fetch = realFetch;
});
