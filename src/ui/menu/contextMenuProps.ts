import { Platform } from 'react-native';

/** Opens a menu by right click or menu key, which only browsers have. */
export const contextMenuProps = (open: (() => void) | undefined): object | null =>
  Platform.OS === 'web' && open
    ? {
        onContextMenu(event: { preventDefault(): void }) {
          event.preventDefault();
          open();
        },
      }
    : null;
