import { Platform } from 'react-native';

/** In browsers the right button and the menu key ask for a menu, too. */
export const menuByPointer = (open: (() => void) | undefined): object | null =>
  Platform.OS === 'web' && open
    ? {
        onContextMenu(event: { preventDefault(): void }) {
          event.preventDefault();
          open();
        },
      }
    : null;
