import { useMemo, useRef, useState } from 'react';

export type PageInTurn = {
  /** How far somebody has gone. */
  step: number;
  /** Each has a frame of its own. */
  visit: number;
  /** Those back within the page. */
  stepsWithin: number;
  address: string;
  html: string;
  stored: string;
  filled?: string;
  /** It shows nothing of what is stored, or somebody has written there what no other page knows. */
  staysAsLeft?: boolean;
};

/** Who comes back further finds pages that begin anew. */
const MOST_ASLEEP = 3;
/** Nobody sees a page that sleeps, but its sound would go on. */
const SOUND = /<audio|<video|new Audio\(|AudioContext|speechSynthesis/i;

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
      /** `left`: how the page that was shown is left. */
      show(next: PageInTurn, left: Pick<PageInTurn, 'stepsWithin' | 'staysAsLeft'>) {
        const asleep = now.current.slice(0, -1);
        const shown = now.current.at(-1);
        if (shown && !SOUND.test(shown.html)) asleep.push({ ...shown, ...left });
        set([...asleep.filter(({ step }) => step < next.step).slice(-MOST_ASLEEP), next]);
      },
      endSleepers() {
        if (now.current.length > 1) set(now.current.slice(-1));
      },
      /** They would show a list without what was added to it. */
      endOutdated() {
        const kept = now.current.filter(
          (page, place, { length }) => page.staysAsLeft || place === length - 1,
        );
        if (kept.length < now.current.length) set(kept);
      },
      endAll: () => set([]),
    };
  }, []);
  return { pages, turns };
}
