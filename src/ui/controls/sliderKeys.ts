import { Platform } from 'react-native';

const KEYS: Readonly<Partial<Record<string, 1 | -1>>> = {
  ArrowRight: 1,
  ArrowUp: 1,
  ArrowLeft: -1,
  ArrowDown: -1,
};

/** For a slider: browsers have keys in place of a screen reader's gestures. */
export const sliderKeys = (step: (direction: 1 | -1) => void) =>
  Platform.OS === 'web' && {
    tabIndex: 0 as const,
    onKeyDown(event: { key: string; preventDefault(): void }) {
      const direction = KEYS[event.key];
      if (!direction) return;
      event.preventDefault();
      step(direction);
    },
  };
