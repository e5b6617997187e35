import type * as Device from '@/platform/screen/haptics';

export const ImpactFeedbackStyle = {
  Light: 'light',
  Medium: 'medium',
  Heavy: 'heavy',
  Soft: 'soft',
} as const;
export const NotificationFeedbackType = { Success: 'success', Warning: 'warning', Error: 'error' } as const;

/** Haptic feedback so far, such as "impact light". */
export const feltFeedback: string[] = [];
const feel = async (feedback: string) => {
  feltFeedback.push(feedback);
};

export const selectionAsync: typeof Device.selectionAsync = () => feel('selection');
export const impactAsync: typeof Device.impactAsync = (style) => feel(`impact ${style ?? 'medium'}`);
export const longPressAsync: typeof Device.longPressAsync = () => feel('long press');
export const copiedAsync: typeof Device.copiedAsync = () => feel('copied');
export const notificationAsync: typeof Device.notificationAsync = (type) => feel(type ?? 'success');
