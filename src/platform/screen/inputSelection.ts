import type { TextInput } from 'react-native';

export const selectInput = (input: TextInput, start: number, end = start) => input.setSelection(start, end);
