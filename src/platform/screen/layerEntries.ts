/** Entries for open sheets, menus and dialogs in the history of browsers. Phones need none. */
export type LayerEntries = { setOpen(count: number): void };

export const createLayerEntries = (_close: (count: number) => void): LayerEntries => ({ setOpen() {} });
