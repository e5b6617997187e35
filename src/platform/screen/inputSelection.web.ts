import type { TextInput } from 'react-native';

export function selectInput(input: TextInput, start: number, end = start) {
  if (input instanceof HTMLTextAreaElement) input.setSelectionRange(start, end);
}
