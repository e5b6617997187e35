import { type Ref, type RefObject, useCallback, useRef } from 'react';
import type { TextInputHandle } from './Text';

/** For browsers: a ref to the <textarea> of a `TextInput`, and the callback ref to pass to the input. */
export function useAreaRef(
  ref: Ref<TextInputHandle> | undefined,
): [RefObject<HTMLTextAreaElement | null>, (handle: TextInputHandle | null) => void] {
  const area = useRef<HTMLTextAreaElement>(null);
  const setRef = useCallback(
    (handle: TextInputHandle | null) => {
      area.current = handle instanceof HTMLTextAreaElement ? handle : null;
      if (typeof ref === 'function') ref(handle);
      else if (ref) ref.current = handle;
    },
    [ref],
  );
  return [area, setRef];
}
