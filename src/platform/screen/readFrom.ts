import { AccessibilityInfo, type HostInstance } from 'react-native';

/** Puts the screen reader, and in browsers the keyboard, at a text. */
export const readFrom = (text: HostInstance) => AccessibilityInfo.sendAccessibilityEvent(text, 'focus');
