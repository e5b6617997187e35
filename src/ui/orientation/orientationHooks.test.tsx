import { requestedOrientations } from '@test/platform/screen/screenOrientation';
import { setScreenSize } from '@test/platform/screen/screenSize';
import { act, renderHook } from '@testing-library/react-native';
import { useFullscreenRotation, usePhonePortrait } from './orientationHooks';

jest.mock('@/platform/screen/screenOrientation', () =>
  jest.requireActual('@test/platform/screen/screenOrientation'),
);
jest.mock('@/platform/screen/screenSize', () => jest.requireActual('@test/platform/screen/screenSize'));

test('phones stay upright, except for full-screen media and when they unfold', () => {
  const asked = () => requestedOrientations.splice(0);
  renderHook(usePhonePortrait);
  expect(asked()).toEqual(['portrait']);

  const video = renderHook(useFullscreenRotation);
  const { enter, exit } = video.result.current;
  void enter();
  void enter();
  expect(asked()).toEqual(['any', 'any']);
  act(() => setScreenSize(844, 390));
  expect(asked()).toEqual([]);
  exit();
  expect(asked()).toEqual(['portrait']);

  void enter();
  video.unmount();
  act(() => setScreenSize(700, 800));
  expect(asked()).toEqual(['any', 'portrait', 'any']);
});
