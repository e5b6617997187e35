export type LayerEntries = { setOpen(count: number): void };

/** Phones have no browser history. */
export const createLayerEntries = (_close: (count: number) => void): LayerEntries => ({ setOpen() {} });
