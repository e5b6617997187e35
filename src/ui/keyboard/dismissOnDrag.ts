import { Platform } from 'react-native';

/**
 * For lists below a search field: dragging closes the keyboard. Not in browsers: there, any scrolling would
 * blur the field, even when fewer results shorten the list.
 */
export const dismissOnDrag = Platform.OS === 'web' ? 'none' : 'on-drag';
