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
  const hasOutcomes = apiLevel() >= 30;
  if (type === NotificationFeedbackType.Success)
    return play(hasOutcomes ? AndroidHaptics.Confirm : AndroidHaptics.Virtual_Key);
  return play(hasOutcomes ? AndroidHaptics.Reject : AndroidHaptics.Long_Press);
}
