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
  /** The header that the user has tapped. */
  view: View;
  isCurrent: () => boolean;
  /** Measuring where the header is, waiting for the new layout, or measuring how far the header has moved. */
  phase: 'capture' | 'layout' | 'restore';
  /** Where the header was, in points below the top of the visible area. */
  viewportY: number;
};

/** Keeps the header of a block in place on screen while the block opens or closes. */
export function createDisclosureScrollAnchor({ viewport, content, scroll }: AnchoredList) {
  let lastToken = 0;
  let active: Anchored | null = null;

  function isStillActive(anchored: Anchored): boolean {
    if (active !== anchored) return false;
    if (anchored.isCurrent()) return true;
    active = null;
    return false;
  }

  return {
    /** `apply` opens or closes the block, which passes the token to `layout` once it is laid out. */
    async begin(view: View | null, isCurrent: () => boolean, apply: (token: number) => void) {
      lastToken += 1;
      active = null;
      if (!isCurrent()) return;
      const token = lastToken;
      if (!view) return apply(token);
      const anchored: Anchored = { token, view, isCurrent, phase: 'capture', viewportY: 0 };
      active = anchored;
      const [header, frame] = await Promise.all([measurePinView(view), measurePinView(viewport())]);
      if (!isStillActive(anchored)) return;
      if (header && frame) Object.assign(anchored, { phase: 'layout', viewportY: header.top - frame.top });
      else active = null;
      apply(token);
    },

    async layout(token: unknown) {
      const anchored = active;
      if (!anchored || anchored.token !== token || anchored.phase !== 'layout' || !isStillActive(anchored))
        return;
      anchored.phase = 'restore';
      const views = [anchored.view, viewport(), content()];
      const [header, frame, list] = await Promise.all(views.map((view) => measurePinView(view)));
      if (!isStillActive(anchored)) return;
      active = null;
      if (!header || !frame || !list) return;
      const maxOffset = Math.max(0, list.height - frame.height);
      const offset = header.top - list.top - anchored.viewportY;
      scroll(clamp(offset, 0, maxOffset), maxOffset);
    },

    cancel() {
      active = null;
    },
  };
}

export type DisclosureAnchor = ReturnType<typeof createDisclosureScrollAnchor>;
