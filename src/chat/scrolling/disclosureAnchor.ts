import type { View } from 'react-native';
import { clamp } from '@/lib/clamp';
import { measurePinView } from './measurePinView';

type AnchoredList = {
  viewport(): View | null;
  content(): View | null;
  scroll(offset: number, maxOffset: number): void;
};

type Anchored = {
  token: number;
  view: View;
  isCurrent: () => boolean;
  phase: 'capture' | 'layout' | 'restore';
  viewportY: number;
};

/** Keeps the header of a block in place on screen while the block opens or closes. */
export function createDisclosureScrollAnchor({ viewport, content, scroll }: AnchoredList) {
  let tokens = 0;
  let active: Anchored | null = null;

  function isWanted(anchored: Anchored): boolean {
    if (active !== anchored) return false;
    if (anchored.isCurrent()) return true;
    active = null;
    return false;
  }

  return {
    /** `apply` opens or closes the block, which passes the token to `layout` once it is laid out. */
    async begin(view: View | null, isCurrent: () => boolean, apply: (token: number) => void) {
      tokens += 1;
      active = null;
      if (!isCurrent()) return;
      const token = tokens;
      if (!view) return apply(token);
      const anchored: Anchored = { token, view, isCurrent, phase: 'capture', viewportY: 0 };
      active = anchored;
      const [line, frame] = await Promise.all([measurePinView(view), measurePinView(viewport())]);
      if (!isWanted(anchored)) return;
      if (line && frame) Object.assign(anchored, { phase: 'layout', viewportY: line.top - frame.top });
      else active = null;
      apply(token);
    },

    async layout(token: unknown) {
      const anchored = active;
      if (!anchored || anchored.token !== token || anchored.phase !== 'layout' || !isWanted(anchored)) return;
      anchored.phase = 'restore';
      const views = [anchored.view, viewport(), content()];
      const [line, frame, whole] = await Promise.all(views.map((view) => measurePinView(view)));
      if (!isWanted(anchored)) return;
      active = null;
      if (!line || !frame || !whole) return;
      const maxOffset = Math.max(0, whole.height - frame.height);
      const offset = line.top - whole.top - anchored.viewportY;
      scroll(clamp(offset, 0, maxOffset), maxOffset);
    },

    cancel() {
      active = null;
    },
  };
}

export type DisclosureAnchor = ReturnType<typeof createDisclosureScrollAnchor>;
