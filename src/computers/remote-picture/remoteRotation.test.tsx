import { requestedOrientations } from '@test/platform/screen/screenOrientation';
import { setScreenSize } from '@test/platform/screen/screenSize';
import { setAppPhase } from '@test/platform/system/appState';
import { act, renderHook } from '@testing-library/react-native';
import { useEffect } from 'react';
import { holdRotation } from '@/ui/orientation/orientationPolicy';
import { useComputerLandscape, useComputerRotation } from './remoteRotation';

jest.mock('@/platform/screen/screenOrientation', () =>
  jest.requireActual('@test/platform/screen/screenOrientation'),
);
jest.mock('@/platform/screen/screenSize', () => jest.requireActual('@test/platform/screen/screenSize'));
jest.mock('@/platform/system/appState', () => jest.requireActual('@test/platform/system/appState'));
const mockUseEffect = useEffect;
jest.mock('expo-router', () => ({ useFocusEffect: (effect: () => void) => mockUseEffect(effect, [effect]) }));

test('the phone may turn while a remote screen is open, and afterwards while another page still allows it', () => {
  const page = renderHook(() => useComputerRotation());
  expect(requestedOrientations).toEqual(['any']);
  act(() => setAppPhase('background'));
  act(() => setAppPhase('active'));
  expect(requestedOrientations).toEqual(['any', 'any']);
  const releaseVideo = holdRotation();
  page.unmount();
  expect(requestedOrientations).toHaveLength(2);
  releaseVideo();
  renderHook(() => useComputerRotation()).unmount();
  expect(requestedOrientations.at(-1)).toBe('portrait');
});

test('useComputerLandscape follows the phone’s orientation', () => {
  const { result } = renderHook(() => useComputerLandscape());
  expect(result.current).toBe(false);
  act(() => setScreenSize(844, 390));
  expect(result.current).toBe(true);
});
