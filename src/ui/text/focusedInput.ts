import { TextInput } from 'react-native';

/** The text field in which somebody writes, if any. */
export const focusedInput = (): unknown => TextInput.State.currentlyFocusedInput() ?? null;
