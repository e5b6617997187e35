import { useEffect, useRef, useState } from 'react';

/** `show(state, durationMs)` returns to null after that time; without a time, the state stays. */
export function useTemporaryState<State>() {
  const [state, setState] = useState<State | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const show = (next: State | null, durationMs?: number) => {
    clearTimeout(timer.current);
    setState(next);
    if (durationMs) timer.current = setTimeout(() => setState(null), durationMs);
  };
  return [state, show] as const;
}
