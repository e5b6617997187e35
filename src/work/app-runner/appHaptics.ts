import {
  ImpactFeedbackStyle,
  impactAsync,
  NotificationFeedbackType,
  notificationAsync,
  selectionAsync,
} from '@/platform/screen/haptics';
import type { AppHaptic } from './appMessages';

/** Pulses that follow each other faster would feel like one long buzz, so they are skipped. */
const APART_MS = 30;

const PLAYED: Readonly<Record<AppHaptic, () => Promise<void>>> = {
  light: () => impactAsync(ImpactFeedbackStyle.Light),
  medium: () => impactAsync(ImpactFeedbackStyle.Medium),
  heavy: () => impactAsync(ImpactFeedbackStyle.Heavy),
  success: () => notificationAsync(NotificationFeedbackType.Success),
  warning: () => notificationAsync(NotificationFeedbackType.Warning),
  error: () => notificationAsync(NotificationFeedbackType.Error),
  select: selectionAsync,
};

let playedAt = 0;

export function playAppHaptic(kind: AppHaptic) {
  const now = Date.now();
  if (now - playedAt < APART_MS) return;
  playedAt = now;
  void PLAYED[kind]();
}
