import { type AccessibilityActionEvent, Platform } from 'react-native';

const KEYS: Readonly<Partial<Record<string, 1 | -1>>> = {
  ArrowRight: 1,
  ArrowUp: 1,
  ArrowLeft: -1,
  ArrowDown: -1,
};

/** Props that make a view a slider: screen readers adjust it by gestures, browsers by arrow keys. */
export const adjustable = (step: (direction: 1 | -1) => void) => ({
  accessible: true,
  accessibilityRole: 'adjustable' as const,
  accessibilityActions: [{ name: 'increment' }, { name: 'decrement' }],
  onAccessibilityAction({ nativeEvent: { actionName } }: AccessibilityActionEvent) {
    if (actionName === 'increment') step(1);
    else if (actionName === 'decrement') step(-1);
  },
  ...(Platform.OS === 'web' && {
    tabIndex: 0 as const,
    onKeyDown(event: { key: string; preventDefault(): void }) {
      const direction = KEYS[event.key];
      if (!direction) return;
      event.preventDefault();
      step(direction);
    },
  }),
});
