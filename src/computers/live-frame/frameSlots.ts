import { nextFrame } from '@/lib/nextFrame';
import { createStore } from '@/lib/store';
import type { Picture } from './keptFrames';

const LOAD_TIMEOUT_MS = 4000;

export type LiveFrame = Picture & {
  /** Number that tells this picture from others, also if it arrives twice. */
  readonly revision: number;
  /** "asleep": the last picture of a cloud browser that is asleep. */
  readonly via: 'socket' | 'poll' | 'asleep';
  readonly arrivedAt: number;
};

type SlotIndex = 0 | 1;
type Slot = (Picture & { readonly revision: number }) | null;
type Slots = { readonly pictures: readonly [Slot, Slot]; readonly shown: SlotIndex };
/** `done` must be called once the picture was shown or dropped. */
type Arrival = Omit<LiveFrame, 'revision'> & { done?: () => void };
type Queued = { frame: LiveFrame; done?: () => void };

type FrameSlotsOptions = {
  initial: Picture | undefined;
  /** Called when a picture has loaded. */
  checkLoaded: (frame: LiveFrame) => 'show' | 'skip' | 'fail';
  onShown: (frame: LiveFrame) => void;
  onFailed: (frame: LiveFrame) => void;
};

/**
 * Double buffering: a picture loads in the hidden slot, and is shown once it has loaded. Meanwhile one more
 * picture waits, and is replaced by newer ones. `LiveFrameView` draws the slots and calls `loaded` and `failed`.
 */
export function createFrameSlots({ initial, checkLoaded, onShown, onFailed }: FrameSlotsOptions) {
  const slots = createStore<Slots>({
    pictures: [initial ? { ...initial, revision: 0 } : null, null],
    shown: 0,
  });
  let revision = 0;
  let next: Queued | null = null;
  let loading: (Queued & { index: SlotIndex }) | null = null;
  /** `done` callbacks of pictures that were replaced while another was loading. */
  let postponedDones: (() => void)[] = [];
  let cancelNext: (() => void) | null = null;
  let loadTimer: ReturnType<typeof setTimeout> | undefined;

  const nextRevision = () => {
    revision += 1;
    return revision;
  };
  const withPicture = (index: SlotIndex, picture: Slot): Slots['pictures'] => {
    const [first, second] = slots.get().pictures;
    return index === 0 ? [picture, second] : [first, picture];
  };

  /** Returns the picture that was loading. */
  function finishLoading(): LiveFrame | null {
    clearTimeout(loadTimer);
    const finished = loading;
    loading = null;
    finished?.done?.();
    const dones = postponedDones;
    postponedDones = [];
    for (const done of dones) done();
    return finished?.frame ?? null;
  }

  function loadNext() {
    if (loading || cancelNext || !next) return;
    cancelNext = nextFrame(() => {
      cancelNext = null;
      if (loading || !next) return;
      const index: SlotIndex = slots.get().shown === 0 ? 1 : 0;
      loading = { ...next, index };
      next = null;
      const { frame } = loading;
      loadTimer = setTimeout(() => handleResult(index, frame.revision, 'failed'), LOAD_TIMEOUT_MS);
      slots.set({ ...slots.get(), pictures: withPicture(index, frame) });
    });
  }

  function handleResult(index: SlotIndex, loadedRevision: number, result: 'loaded' | 'failed') {
    if (loading?.index !== index || loading.frame.revision !== loadedRevision) return;
    const decision = result === 'loaded' ? checkLoaded(loading.frame) : 'fail';
    const frame = finishLoading();
    if (frame && decision === 'show') {
      slots.set({ ...slots.get(), shown: index });
      onShown(frame);
    }
    if (frame && decision === 'fail') onFailed(frame);
    loadNext();
  }

  /** Doesn't call `done`: the connection is closed, or `showNow` has called it. */
  function clearQueue() {
    clearTimeout(loadTimer);
    cancelNext?.();
    cancelNext = next = loading = null;
    postponedDones = [];
  }

  return {
    slots,
    isExpected: (image: string) => image === next?.frame.image || image === loading?.frame.image,
    queue({ done, ...arrival }: Arrival) {
      if (!(arrival.width > 0 && arrival.height > 0)) return done?.();
      const replaced = next?.done;
      // Postponed, so that the server doesn't send pictures faster than they load.
      if (replaced && loading) postponedDones.push(replaced);
      else replaced?.();
      next = { frame: { ...arrival, revision: nextRevision() }, done };
      loadNext();
    },
    loaded: (index: SlotIndex, loadedRevision: number) => handleResult(index, loadedRevision, 'loaded'),
    failed: (index: SlotIndex, loadedRevision: number) => handleResult(index, loadedRevision, 'failed'),
    /** Shows a picture at once, and drops those that are loading or waiting. */
    showNow(picture: Picture) {
      const replaced = next?.done;
      finishLoading();
      replaced?.();
      clearQueue();
      slots.set({ pictures: [{ ...picture, revision: nextRevision() }, null], shown: 0 });
    },
    clearQueue,
  };
}
