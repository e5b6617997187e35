import { useEffect, useEffectEvent } from 'react';

const OWN_ARROWS = 'input, textarea, video, audio, [role="slider"]';

export function useArrowKeys(turn: (step: 1 | -1) => void) {
  const press = useEffectEvent((event: KeyboardEvent) => {
    const isTaken = event.target instanceof Element && event.target.matches(OWN_ARROWS);
    if (event.defaultPrevented || isTaken) return;
    if (event.key !== 'ArrowRight' && event.key !== 'ArrowLeft') return;
    event.preventDefault();
    turn(event.key === 'ArrowRight' ? 1 : -1);
  });
  useEffect(() => {
    document.addEventListener('keydown', press);
    return () => document.removeEventListener('keydown', press);
  }, []);
}
