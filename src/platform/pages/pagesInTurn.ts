import { useMemo, useRef, useState } from 'react';

export type PageInTurn = {
  /** How far somebody has gone. Each page has a frame of its own. */
  step: number;
  /** Those back within the page. */
  stepsWithin: number;
  address: string;
  html: string;
  stored: string;
  filled?: string;
};

/** Who comes back further finds pages that begin anew. */
const MOST_ASLEEP = 3;
/** Nobody sees a page that sleeps, but its sound would go on. */
const SOUND = /audio|<video|speechSynthesis/i;

/** The last page is shown. Those before it sleep, out of sight: who comes back finds them as they were. */
export function usePagesInTurn() {
  const [pages, setPages] = useState<readonly PageInTurn[]>([]);
  const now = useRef(pages);
  const turns = useMemo(() => {
    const set = (next: readonly PageInTurn[]) => {
      now.current = next;
      setPages(next);
    };
    return {
      asleepAt: (step: number) => now.current.slice(0, -1).find((page) => page.step === step),
      /** `stepsWithin`: of the page that was shown. */
      show(next: PageInTurn, stepsWithin: number) {
        const asleep = now.current.slice(0, -1);
        const shown = now.current.at(-1);
        if (shown && !SOUND.test(shown.html)) asleep.push({ ...shown, stepsWithin });
        set([...asleep.filter(({ step }) => step < next.step).slice(-MOST_ASLEEP), next]);
      },
      endSleepers() {
        if (now.current.length > 1) set(now.current.slice(-1));
      },
      endAll: () => set([]),
    };
  }, []);
  return { pages, turns };
}
