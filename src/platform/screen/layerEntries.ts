export type LayerEntries = { setOpen(count: number): void };

export const createLayerEntries = (_close: (count: number) => void): LayerEntries => ({ setOpen() {} });
