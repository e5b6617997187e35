import { Platform } from 'react-native';

export const contextMenuProps = (open: (() => void) | undefined): object | null =>
  Platform.OS === 'web' && open
    ? {
        onContextMenu(event: { preventDefault(): void }) {
          event.preventDefault();
          open();
        },
      }
    : null;
