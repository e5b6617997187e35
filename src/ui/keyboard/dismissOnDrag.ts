import { Platform } from 'react-native';

/**
 * For scrollers below a field: a drag puts the keyboard away. In browsers any scrolling would, also when a search
 * leaves fewer rows, and the field would lose the next letters.
 */
export const dismissOnDrag = Platform.OS === 'web' ? 'none' : 'on-drag';
