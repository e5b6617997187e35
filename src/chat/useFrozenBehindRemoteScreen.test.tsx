/*
 * Checks that an open sheet holds back the freeze: five seconds behind the remote screen leave the
 * chat unfrozen, and one 600 ms tick after the sheet closes freezes it.
 */
import { act, renderHook } from '@testing-library/react-native';
import { useEffect } from 'react';
import { modalClosing, modalOpened } from '@/ui/layout/openModals';
import { useFrozenBehindRemoteScreen } from './useFrozenBehindRemoteScreen';

const mockUseEffect = useEffect;
jest.mock('expo-router', () => ({
  useSegments: () => ['browser'],
  // Runs the focus callback and at once its cleanup, so the hook ends up unfocused while the route
  // stays `browser`.
  useFocusEffect: (come: () => () => void) => mockUseEffect(() => come()(), [come]),
}));

test('a chat behind a remote screen is frozen only when its sheet has closed', () => {
  jest.useFakeTimers();
  modalOpened('sheet');
  const { result, unmount } = renderHook(useFrozenBehindRemoteScreen);
  act(() => jest.advanceTimersByTime(5000));
  expect(result.current).toBe(false);
  act(() => modalClosing('sheet'));
  act(() => jest.advanceTimersByTime(600));
  expect(result.current).toBe(true);
  unmount();
  jest.useRealTimers();
});
