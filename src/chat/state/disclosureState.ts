import type { OpenChat } from '@/chat/openChat';
import { createStore } from '@/lib/store';

type Choices = Readonly<Record<string, boolean>>;
/** What the user opened or closed of the steps, by the key of their row. */
export type Disclosures = {
  readonly values: Choices;
  readonly tools: Readonly<Record<string, Choices>>;
  /** The one that changed last, for those who hold its place on screen. */
  readonly layout?: { key: string; token: number };
};

export const disclosureState = () => ({ disclosures: createStore<Disclosures>({ values: {}, tools: {} }) });

/** Opens or closes a block of a reply. `token` names the change for those who hold its place. */
export function setDisclosed({ disclosures }: OpenChat, key: string, open: boolean, token?: number) {
  const { layout, ...before } = disclosures.get();
  disclosures.set({
    ...before,
    values: { ...before.values, [key]: open },
    layout: token === undefined ? layout : { key, token },
  });
}
