import type { OpenChat } from '@/chat/openChat';
import { createStore } from '@/lib/store';

type Choices = Readonly<Record<string, boolean>>;
type Disclosures = {
  readonly values: Choices;
  readonly tools: Readonly<Record<string, Choices>>;
  /** The last change, for the code that keeps the header of the block in place. */
  readonly layout?: { key: string; token: number };
};

export const disclosureState = () => ({ disclosures: createStore<Disclosures>({ values: {}, tools: {} }) });

/** `token` identifies the change for the code that keeps the header of the block in place. */
export function setDisclosed({ disclosures }: OpenChat, key: string, open: boolean, token?: number) {
  const { layout, ...before } = disclosures.get();
  disclosures.set({
    ...before,
    values: { ...before.values, [key]: open },
    layout: token === undefined ? layout : { key, token },
  });
}
