import type { VideoStatus } from '@/platform/video/videoPlayerTypes';
import type { VideoCandidate } from './videoSources';

type SourceChain = {
  queue: readonly VideoCandidate[];
  current: VideoCandidate | null;
  /** Increases with each source, so that late events of an earlier one can be ignored. */
  generation: number;
  /** The player has loaded the current source, so its status refers to this source. */
  isLoaded: boolean;
  isTimed: boolean;
  resumeAt: number;
};

export const newChain = (queue: readonly VideoCandidate[], resumeAt = 0): SourceChain => ({
  queue,
  current: null,
  generation: 0,
  isLoaded: false,
  isTimed: false,
  resumeAt,
});

export type ChainEvent =
  | { type: 'start' }
  | { type: 'failed' | 'late'; generation: number; position: number }
  | { type: 'fetched'; generation: number; uri: string; cached: VideoCandidate['cached'] }
  | { type: 'loaded'; generation: number; status: VideoStatus }
  | { type: 'status'; status: VideoStatus; position: number };

export type ChainStep =
  | { do: 'pause' | 'play' | 'stop timer' | 'give up' }
  | { do: 'load'; source: VideoCandidate; generation: number }
  | { do: 'start timer'; generation: number }
  | { do: 'seek'; to: number }
  | { do: 'drop copy'; cached: NonNullable<VideoCandidate['cached']> };

type Move = { chain: SourceChain; steps: ChainStep[] };

/** If less than this was played, the next source starts from the beginning. */
const LEAST_RESUMED_S = 1;

const stay = (chain: SourceChain): Move => ({ chain, steps: [] });

function timed(chain: SourceChain): Move {
  if (chain.isTimed || !chain.current?.watch) return stay(chain);
  return { chain: { ...chain, isTimed: true }, steps: [{ do: 'start timer', generation: chain.generation }] };
}

function untimed(chain: SourceChain): Move {
  return chain.isTimed ? { chain: { ...chain, isTimed: false }, steps: [{ do: 'stop timer' }] } : stay(chain);
}

function ready(chain: SourceChain): Move {
  const { chain: now, steps } = untimed(chain);
  if (!now.resumeAt) return { chain: now, steps };
  return { chain: { ...now, resumeAt: 0 }, steps: [...steps, { do: 'seek', to: now.resumeAt }] };
}

function toNext(chain: SourceChain, position: number, isLate: boolean): Move {
  const { current } = chain;
  // There is no other source, so a slow one may continue.
  if (isLate && current && !chain.queue.length) {
    return stay({ ...chain, current: { ...current, watch: false } });
  }
  const again = isLate && current ? [{ ...current, watch: false }] : [];
  const [next = null, ...queue] = [...chain.queue, ...again];
  const steps: ChainStep[] = [...untimed(chain).steps, { do: 'pause' }];
  if (!isLate && current?.cached) steps.push({ do: 'drop copy', cached: current.cached });
  const moved: SourceChain = {
    queue,
    current: next,
    generation: chain.generation + 1,
    isLoaded: false,
    isTimed: false,
    resumeAt: current && position > LEAST_RESUMED_S ? position : chain.resumeAt,
  };
  if (!next) return { chain: moved, steps: [...steps, { do: 'give up' }] };
  const watched = timed(moved);
  const load: ChainStep = { do: 'load', source: next, generation: moved.generation };
  return { chain: watched.chain, steps: [...steps, ...watched.steps, load] };
}

function onStatus(chain: SourceChain, status: VideoStatus, position: number): Move {
  if (!chain.isLoaded) return stay(chain);
  if (status === 'ready') return ready(chain);
  if (status === 'failed') return toNext(chain, position, false);
  return status === 'loading' ? timed(chain) : stay(chain);
}

export function advance(chain: SourceChain, event: ChainEvent): Move {
  if (event.type === 'start') return toNext(chain, 0, false);
  if (event.type === 'status') return onStatus(chain, event.status, event.position);
  if (event.generation !== chain.generation || !chain.current) return stay(chain);
  switch (event.type) {
    case 'failed':
      return toNext(chain, event.position, false);
    case 'late':
      return toNext({ ...chain, isTimed: false }, event.position, true);
    case 'fetched': {
      const { uri, cached } = event;
      return untimed({ ...chain, current: { uri, cached } });
    }
    case 'loaded': {
      const loaded = { ...chain, isLoaded: true };
      const { chain: now, steps } = event.status === 'ready' ? ready(loaded) : stay(loaded);
      return { chain: now, steps: [...steps, { do: 'play' }] };
    }
  }
}
