export type LayerEntries = { setOpen(count: number): void };

/** A phone has a back button, and no history. */
export const createLayerEntries = (_close: (count: number) => void): LayerEntries => ({ setOpen() {} });
