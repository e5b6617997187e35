/*
 * Has the phone's screen reader speak a text, without moving its focus.
 */
import { AccessibilityInfo } from 'react-native';

export const announce = (text: string) => AccessibilityInfo.announceForAccessibility(text);
