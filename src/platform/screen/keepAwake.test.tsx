import { renderHook, waitFor } from '@testing-library/react-native';
import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import { useKeepAwakeWhile } from './keepAwake';

jest.mock('expo-keep-awake', () => ({ activateKeepAwakeAsync: jest.fn(), deactivateKeepAwake: jest.fn() }));

/** As on Android, only the first and the last tag change the window. */
function createDevice() {
  const tags = new Set<string>();
  const device = { window: { staysOn: false } as { staysOn: boolean } | null };
  const windowNow = () => {
    if (!device.window) throw new Error('No window');
    return device.window;
  };
  jest.mocked(activateKeepAwakeAsync).mockImplementation(async (tag = '') => {
    const window = windowNow();
    if (!tags.size) window.staysOn = true;
    tags.add(tag);
  });
  jest.mocked(deactivateKeepAwake).mockImplementation(async (tag = '') => {
    const window = windowNow();
    if (tags.size === 1 && tags.has(tag)) window.staysOn = false;
    tags.delete(tag);
  });
  return device;
}

test('the display stays on in a new window, even if the last window closed while it was on', async () => {
  const device = createDevice();
  const first = renderHook(() => useKeepAwakeWhile(true));
  await waitFor(() => expect(device.window?.staysOn).toBe(true));
  device.window = null;
  first.unmount();
  await waitFor(() => expect(deactivateKeepAwake).toHaveBeenCalled());

  device.window = { staysOn: false };
  const second = renderHook(() => useKeepAwakeWhile(true));
  await waitFor(() => expect(device.window?.staysOn).toBe(true));
  second.unmount();
  await waitFor(() => expect(device.window?.staysOn).toBe(false));
});
