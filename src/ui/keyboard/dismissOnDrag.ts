import { Platform } from 'react-native';

/**
 * Dragging a list closes the keyboard, except in browsers: any scrolling would blur the search field there,
 * even when fewer results shorten the list.
 */
export const dismissOnDrag = Platform.OS === 'web' ? 'none' : 'on-drag';
