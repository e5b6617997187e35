/*
 * Follows Back presses through the hook with nothing to go back to: `true` means that the hook
 * handled the press, `false` that it left it to others.
 */
import { pressBackButton } from '@test/platform/screen/backButton';
import { renderHook } from '@testing-library/react-native';
import { closeDrawerFromBack, isDrawerOpen } from '@/navigation/drawer/drawerState';
import { useBackButton } from './useBackButton';

jest.mock('expo-router', () => ({ router: { canGoBack: () => false } }));
jest.mock('@/platform/screen/backButton', () => jest.requireActual('@test/platform/screen/backButton'));

test('on the first page, Back opens the drawer, closes it, and then leaves the app', () => {
  const { rerender } = renderHook((onTop: boolean) => useBackButton(onTop), { initialProps: false });
  expect(pressBackButton()).toBe(false);

  rerender(true);
  expect(pressBackButton()).toBe(true);
  expect(isDrawerOpen()).toBe(true);
  expect(pressBackButton()).toBe(false);
  closeDrawerFromBack();
  // The drawer was closed by Back a moment ago, within the hook's 2000 ms, so it isn't opened
  // again.
  expect(pressBackButton()).toBe(false);
  expect(isDrawerOpen()).toBe(false);
});
