import type { OpenChat } from '@/chat/openChat';
import { createStore } from '@/lib/store';

type Choices = Readonly<Record<string, boolean>>;
type Disclosures = {
  readonly values: Choices;
  readonly tools: Readonly<Record<string, Choices>>;
  /**
   * Identifies the last change for `createDisclosureScrollAnchor`, which keeps the header of an opening or
   * closing block in place.
   */
  readonly layout?: { key: string; token: number };
};

export const disclosureState = () => ({ disclosures: createStore<Disclosures>({ values: {}, tools: {} }) });

export function setDisclosed({ disclosures }: OpenChat, key: string, open: boolean, token?: number) {
  const { layout, ...before } = disclosures.get();
  disclosures.set({
    ...before,
    values: { ...before.values, [key]: open },
    layout: token === undefined ? layout : { key, token },
  });
}
