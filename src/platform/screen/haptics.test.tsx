import { AndroidHaptics, performAndroidHapticsAsync } from 'expo-haptics';
import { AppState, Platform } from 'react-native';
import * as haptics from './haptics';

jest.mock('expo-haptics', () => ({
  ...jest.requireActual('expo-haptics/src/Haptics.types'),
  performAndroidHapticsAsync: jest.fn(async () => {}),
}));

const played = jest.mocked(performAndroidHapticsAsync);
const { ImpactFeedbackStyle, NotificationFeedbackType } = haptics;

beforeEach(() => {
  played.mockReset().mockResolvedValue();
  AppState.currentState = 'active';
});

test.each([
  ['tick', 34, () => haptics.selectionAsync(), AndroidHaptics.Segment_Tick],
  ['tick', 33, () => haptics.selectionAsync(), AndroidHaptics.Clock_Tick],
  ['impact', 34, () => haptics.impactAsync(), AndroidHaptics.Context_Click],
  ['soft impact', 34, () => haptics.impactAsync(ImpactFeedbackStyle.Soft), AndroidHaptics.Virtual_Key],
  ['heavy impact', 34, () => haptics.impactAsync(ImpactFeedbackStyle.Heavy), AndroidHaptics.Long_Press],
  ['success', 30, () => haptics.notificationAsync(), AndroidHaptics.Confirm],
  ['success', 29, () => haptics.notificationAsync(), AndroidHaptics.Virtual_Key],
  ['warning', 30, () => haptics.notificationAsync(NotificationFeedbackType.Warning), AndroidHaptics.Reject],
  ['error', 29, () => haptics.notificationAsync(NotificationFeedbackType.Error), AndroidHaptics.Long_Press],
])('%s on API level %i', async (_, level, play, feedback) => {
  jest.spyOn(Platform, 'Version', 'get').mockReturnValue(level);
  await play();
  expect(played.mock.calls).toEqual([[feedback]]);
});

test('no haptics in the background, and no error if the device refuses them', async () => {
  played.mockRejectedValue(new Error('no vibrator'));
  await haptics.copiedAsync();
  AppState.currentState = 'background';
  await haptics.copiedAsync();
  expect(played).toHaveBeenCalledTimes(1);
});
