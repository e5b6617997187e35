import type { RefObject } from 'react';
import { keyboard } from '@/platform/screen/keyboard';
import type { TextInputHandle } from '@/ui/text/Text';

const REFOCUS_MS = 80;

/** Android doesn't open the keyboard for a field that already has the focus, so the focus is removed first. */
export function focusWithKeyboard(input: RefObject<TextInputHandle | null>) {
  const field = input.current;
  if (!field?.isFocused() || keyboard.frame()) return field?.focus();
  field.blur();
  setTimeout(() => {
    if (input.current === field && !field.isFocused()) field.focus();
  }, REFOCUS_MS);
}
