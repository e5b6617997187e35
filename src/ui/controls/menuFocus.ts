import type { View } from 'react-native';

/** For a view beside an input: pressing something in there leaves the focus, and the keyboard, where it is. */
export const keepsFocus = {};

/**
 * For what belongs to a message: whoever has chosen a model or a file types on. On a phone, the keyboard would come up
 * again.
 */
export const keepsFocusAtDesk = {};

/** Only a browser has menus that are walked through with keys. */
export const keepInView = (_: View | null) => {};
