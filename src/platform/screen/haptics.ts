import {
  AndroidHaptics,
  ImpactFeedbackStyle,
  NotificationFeedbackType,
  performAndroidHapticsAsync,
} from 'expo-haptics';
import { Platform } from 'react-native';
import { appState } from '../system/appState';

export { ImpactFeedbackStyle, NotificationFeedbackType };

const apiLevel = () => Number(Platform.Version);

async function play(feedback: AndroidHaptics): Promise<void> {
  if (appState.current() !== 'active') return;
  await performAndroidHapticsAsync(feedback).catch(() => {});
}

/** For a choice that changes while the finger moves. `Segment_Tick` exists since Android 14. */
export const selectionAsync = () =>
  play(apiLevel() >= 34 ? AndroidHaptics.Segment_Tick : AndroidHaptics.Clock_Tick);

export function impactAsync(style: ImpactFeedbackStyle = ImpactFeedbackStyle.Medium) {
  switch (style) {
    case ImpactFeedbackStyle.Light:
    case ImpactFeedbackStyle.Soft:
      return play(AndroidHaptics.Virtual_Key);
    case ImpactFeedbackStyle.Heavy:
      return play(AndroidHaptics.Long_Press);
    default:
      return play(AndroidHaptics.Context_Click);
  }
}

export const longPressAsync = () => impactAsync(ImpactFeedbackStyle.Light);
export const copiedAsync = () => impactAsync(ImpactFeedbackStyle.Light);

export function notificationAsync(type: NotificationFeedbackType = NotificationFeedbackType.Success) {
  // `Confirm` and `Reject` exist since Android 11.
  const hasOutcomeHaptics = apiLevel() >= 30;
  if (type === NotificationFeedbackType.Success)
    return play(hasOutcomeHaptics ? AndroidHaptics.Confirm : AndroidHaptics.Virtual_Key);
  return play(hasOutcomeHaptics ? AndroidHaptics.Reject : AndroidHaptics.Long_Press);
}
