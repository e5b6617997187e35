import { AccessibilityInfo, type HostInstance } from 'react-native';

/** Puts the screen reader, and in browsers the keyboard, at a text: there no key presses anything. */
export const readFrom = (text: HostInstance) => AccessibilityInfo.sendAccessibilityEvent(text, 'focus');
