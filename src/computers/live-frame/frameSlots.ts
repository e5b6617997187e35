import { nextFrame } from '@/lib/nextFrame';
import { createStore } from '@/lib/store';
import type { Picture } from './keptFrames';

const LOAD_MS = 4000;

export type LiveFrame = Picture & {
  readonly revision: number;
  /** "kept": the last picture of a screen that is gone. */
  readonly via: 'socket' | 'poll' | 'kept';
  readonly arrivedAt: number;
};

type Side = 0 | 1;
type Slot = (Picture & { readonly revision: number }) | null;
type Slots = { readonly pictures: readonly [Slot, Slot]; readonly shown: Side };

type Arrival = Omit<LiveFrame, 'revision'> & { done?: () => void };
type Queued = { frame: LiveFrame; done?: () => void };

type FrameSlotsOptions = {
  initial: Picture | undefined;
  verdict: (frame: LiveFrame) => 'show' | 'skip' | 'fail';
  onShown: (frame: LiveFrame) => void;
  onFailed: (frame: LiveFrame) => void;
};

/**
 * Double buffering: the next picture loads in a hidden slot behind the visible one. One more picture waits,
 * and is replaced by newer ones.
 */
export function createFrameSlots({ initial, verdict, onShown, onFailed }: FrameSlotsOptions) {
  const slots = createStore<Slots>({
    pictures: [initial ? { ...initial, revision: 0 } : null, null],
    shown: 0,
  });
  let revision = 0;
  let waiting: Queued | null = null;
  let loading: (Queued & { side: Side }) | null = null;
  /** `done` callbacks of pictures that were replaced while another was loading. */
  let owed: (() => void)[] = [];
  let cancelNext: (() => void) | null = null;
  let loadTimer: ReturnType<typeof setTimeout> | undefined;

  const nextRevision = () => {
    revision += 1;
    return revision;
  };
  const withPicture = (side: Side, picture: Slot): Slots['pictures'] => {
    const [first, second] = slots.get().pictures;
    return side === 0 ? [picture, second] : [first, picture];
  };

  function settle(): LiveFrame | null {
    clearTimeout(loadTimer);
    const settled = loading;
    loading = null;
    settled?.done?.();
    const others = owed;
    owed = [];
    for (const done of others) done();
    return settled?.frame ?? null;
  }

  function loadNext() {
    if (loading || cancelNext || !waiting) return;
    cancelNext = nextFrame(() => {
      cancelNext = null;
      if (loading || !waiting) return;
      const side: Side = slots.get().shown === 0 ? 1 : 0;
      loading = { ...waiting, side };
      waiting = null;
      const { frame } = loading;
      loadTimer = setTimeout(() => end(side, frame.revision, false), LOAD_MS);
      slots.set({ ...slots.get(), pictures: withPicture(side, frame) });
    });
  }

  function end(side: Side, ofRevision: number, hasLoaded: boolean) {
    if (loading?.side !== side || loading.frame.revision !== ofRevision) return;
    const fate = hasLoaded ? verdict(loading.frame) : 'fail';
    const frame = settle();
    if (frame && fate === 'show') {
      slots.set({ ...slots.get(), shown: side });
      onShown(frame);
    }
    if (frame && fate === 'fail') onFailed(frame);
    loadNext();
  }

  function drop() {
    clearTimeout(loadTimer);
    cancelNext?.();
    cancelNext = waiting = loading = null;
    owed = [];
  }

  return {
    slots,
    isExpected: (image: string) => image === waiting?.frame.image || image === loading?.frame.image,
    queue({ done, ...arrival }: Arrival) {
      if (!(arrival.width > 0 && arrival.height > 0)) return done?.();
      const replaced = waiting?.done;
      if (replaced && loading) owed.push(replaced);
      else replaced?.();
      waiting = { frame: { ...arrival, revision: nextRevision() }, done };
      loadNext();
    },
    loaded: (side: Side, ofRevision: number) => end(side, ofRevision, true),
    failed: (side: Side, ofRevision: number) => end(side, ofRevision, false),
    put(picture: Picture) {
      const replaced = waiting?.done;
      settle();
      replaced?.();
      drop();
      slots.set({ pictures: [{ ...picture, revision: nextRevision() }, null], shown: 0 });
    },
    drop,
  };
}
