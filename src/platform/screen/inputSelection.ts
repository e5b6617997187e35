import type { TextInput } from 'react-native';

/** Selects a part of what an input holds; without `end` it only places the caret. */
export const selectInput = (input: TextInput, start: number, end = start) => input.setSelection(start, end);
