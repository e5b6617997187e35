import { TextInput } from 'react-native';

/** The focused text field, only to compare it with others. */
export const focusedInput = (): unknown => TextInput.State.currentlyFocusedInput() ?? null;
