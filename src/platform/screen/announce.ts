import { AccessibilityInfo } from 'react-native';

/** Has a text read out by the screen reader, where there is one. */
export const announce = (text: string) => AccessibilityInfo.announceForAccessibility(text);
