import { AccessibilityInfo } from 'react-native';

/** Makes the screen reader speak a text. */
export const announce = (text: string) => AccessibilityInfo.announceForAccessibility(text);
