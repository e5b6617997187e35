import { createContext, useContext } from 'react';
import type { ViewerItem } from './viewerItem';

export type AttachmentViewer = {
  /** `stack` keeps the viewers that are already open below the new one. */
  open: (item: ViewerItem, options?: { stack?: boolean }) => void;
  /** `index` is the item that is shown first. */
  openGallery: (items: readonly ViewerItem[], index: number) => void;
  preload: (item: ViewerItem) => void;
  close: () => void;
};

const noViewer: AttachmentViewer = {
  open: () => {},
  openGallery: () => {},
  preload: () => {},
  close: () => {},
};

/**
 * The viewer imports the features whose files it displays. These features open it through this context, which
 * avoids circular imports.
 */
export const AttachmentViewerContext = createContext<AttachmentViewer>(noViewer);

export const useAttachmentViewer = (): AttachmentViewer => useContext(AttachmentViewerContext);
