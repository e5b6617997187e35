import { AccessibilityInfo, type HostInstance } from 'react-native';

/** Moves the screen reader to a text, which it then reads. */
export const focusText = (text: HostInstance) => AccessibilityInfo.sendAccessibilityEvent(text, 'focus');
