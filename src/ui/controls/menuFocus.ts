import type { View } from 'react-native';

/** For a view beside a text field: presses in it leave the focus in the field and the keyboard open. */
export const keepsFocus = {};

/**
 * The same, but only with a mouse. After choosing a model or a file, people type on at a desk; on a phone the
 * keyboard would pop up again.
 */
export const keepsFocusWithMouse = {};

/** Only menus in browsers are navigated by keys, and have to scroll to the active item. */
export const keepInView = (_: View | null) => {};
