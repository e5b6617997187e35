import { TextInput } from 'react-native';

/** The focused text field, or null. */
export const focusedInput = (): unknown => TextInput.State.currentlyFocusedInput() ?? null;
