import type { RefObject } from 'react';
import type { TextInputHandle } from '@/ui/text/Text';

const REFOCUS_MS = 80;

/** Begins with a field. One that has the focus already, but no keyboard, has to lose it first. */
export function askForKeyboard(input: RefObject<TextInputHandle | null>) {
  const field = input.current;
  if (!field?.isFocused()) return field?.focus();
  field.blur();
  setTimeout(() => {
    if (input.current === field && !field.isFocused()) field.focus();
  }, REFOCUS_MS);
}
