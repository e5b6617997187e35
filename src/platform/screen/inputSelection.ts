import type { TextInput } from 'react-native';

/** Without `end`, only places the caret. */
export const selectInput = (input: TextInput, start: number, end = start) => input.setSelection(start, end);
