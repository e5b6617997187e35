import type { View } from 'react-native';

/** Props for a view beside a text field: pressing the view leaves the focus in the field and the keyboard open. */
export const keepFocusProps = {};

/** Like `keepFocusProps`, but only for a mouse: on a phone, the keyboard would open again after each choice. */
export const keepFocusWithMouseProps = {};

/** Does nothing on phones: only menus in browsers are navigated by keys. */
export const keepInView = (_: View | null) => {};
