import { AccessibilityInfo, type HostInstance } from 'react-native';

export const focusText = (text: HostInstance) => AccessibilityInfo.sendAccessibilityEvent(text, 'focus');
