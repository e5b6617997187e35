import type { OpenChat } from '@/chat/openChat';
import { createStore } from '@/lib/store';

type Choices = Readonly<Record<string, boolean>>;

/** Which collapsible parts of replies the user has opened or closed. */
type Disclosures = {
  readonly blocks: Choices;
  /** Tool steps, by the key of their reply and their id. */
  readonly steps: Readonly<Record<string, Choices>>;
  /**
   * Identifies the last change for `createDisclosureScrollAnchor`, which keeps the header of an opening or
   * closing block in place.
   */
  readonly layout?: { key: string; token: number };
};

export const disclosureState = () => ({ disclosures: createStore<Disclosures>({ blocks: {}, steps: {} }) });

export function setDisclosed({ disclosures }: OpenChat, key: string, open: boolean, token?: number) {
  const { layout, ...before } = disclosures.get();
  disclosures.set({
    ...before,
    blocks: { ...before.blocks, [key]: open },
    layout: token === undefined ? layout : { key, token },
  });
}
