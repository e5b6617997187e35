import { useEffect, useRef, useState } from 'react';

export function useTemporaryState<State>() {
  const [state, setState] = useState<State | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const show = (next: State | null, time?: number) => {
    clearTimeout(timer.current);
    setState(next);
    if (time) timer.current = setTimeout(() => setState(null), time);
  };
  return [state, show] as const;
}
