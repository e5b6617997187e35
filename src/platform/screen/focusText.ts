import { AccessibilityInfo, type HostInstance } from 'react-native';

/** Moves the screen reader, and in browsers the keyboard focus, to a text. */
export const focusText = (text: HostInstance) => AccessibilityInfo.sendAccessibilityEvent(text, 'focus');
