import {
  ImpactFeedbackStyle,
  impactAsync,
  NotificationFeedbackType,
  notificationAsync,
  selectionAsync,
} from '@/platform/screen/haptics';
import type { AppHaptic } from './appMessages';

/** Pulses that follow each other faster would feel like one long buzz, so they are skipped. */
const MIN_PULSE_GAP_MS = 30;

const PLAY_BY_KIND: Readonly<Record<AppHaptic, () => Promise<void>>> = {
  light: () => impactAsync(ImpactFeedbackStyle.Light),
  medium: () => impactAsync(ImpactFeedbackStyle.Medium),
  heavy: () => impactAsync(ImpactFeedbackStyle.Heavy),
  success: () => notificationAsync(NotificationFeedbackType.Success),
  warning: () => notificationAsync(NotificationFeedbackType.Warning),
  error: () => notificationAsync(NotificationFeedbackType.Error),
  select: selectionAsync,
};

let lastPulseAt = 0;

/** Lets the phone vibrate when an app asks for it. */
export function playAppHaptic(kind: AppHaptic) {
  const now = Date.now();
  if (now - lastPulseAt < MIN_PULSE_GAP_MS) return;
  lastPulseAt = now;
  void PLAY_BY_KIND[kind]();
}
