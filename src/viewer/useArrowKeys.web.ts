import { useEffect, useEffectEvent } from 'react';

const USES_ARROWS_ITSELF = 'input, textarea, video, audio, [role="slider"]';

export function useArrowKeys(onArrow: (step: 1 | -1) => void) {
  const press = useEffectEvent((event: KeyboardEvent) => {
    const isUsed = event.target instanceof Element && event.target.matches(USES_ARROWS_ITSELF);
    if (event.defaultPrevented || isUsed) return;
    if (event.key !== 'ArrowRight' && event.key !== 'ArrowLeft') return;
    event.preventDefault();
    onArrow(event.key === 'ArrowRight' ? 1 : -1);
  });
  useEffect(() => {
    document.addEventListener('keydown', press);
    return () => document.removeEventListener('keydown', press);
  }, []);
}
