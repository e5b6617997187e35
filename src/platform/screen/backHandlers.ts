/** Same order as on Android: the newest handler first, until one returns true. */
export function createBackHandlers() {
  let handlers: readonly { handle: () => boolean }[] = [];
  return {
    add(handle: () => boolean): () => void {
      const entry = { handle };
      handlers = [entry, ...handlers];
      return () => {
        handlers = handlers.filter((one) => one !== entry);
      };
    },
    press: (): boolean => handlers.some(({ handle }) => handle()),
  };
}
