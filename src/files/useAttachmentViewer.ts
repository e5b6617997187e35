import { createContext, useContext } from 'react';
import type { ViewerItem } from './viewerItem';

export type AttachmentViewer = {
  /** `stack` keeps the viewers that are already open below the new one. */
  open: (item: ViewerItem, options?: { stack?: boolean }) => void;
  /** Opens a gallery of all items at `index`. */
  openGallery: (items: readonly ViewerItem[], index: number) => void;
  /** Downloads a file that the user will probably open. */
  preload: (item: ViewerItem) => void;
  /** Closes all open files, for instance because the user may no longer see them. */
  close: () => void;
};

const noViewer: AttachmentViewer = {
  open: () => {},
  openGallery: () => {},
  preload: () => {},
  close: () => {},
};

/**
 * The viewer imports the features whose files it displays. They open it through this context, which avoids
 * circular imports.
 */
export const AttachmentViewerContext = createContext<AttachmentViewer>(noViewer);

export const useAttachmentViewer = (): AttachmentViewer => useContext(AttachmentViewerContext);
