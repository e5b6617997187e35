import { createContext, useContext } from 'react';
import type { ViewerItem } from './viewerItem';

export type AttachmentViewer = {
  /** `stack` leaves the files that are open below. */
  open: (item: ViewerItem, options?: { stack?: boolean }) => void;
  /** Shows the items as one gallery that starts at the given place. */
  openGallery: (items: readonly ViewerItem[], index: number) => void;
  /** Gets a file ready that is likely to be opened. */
  preload: (item: ViewerItem) => void;
  /** Closes whatever is open: it may be seen no longer. */
  close: () => void;
};

const noViewer: AttachmentViewer = {
  open: () => {},
  openGallery: () => {},
  preload: () => {},
  close: () => {},
};

/** The viewer itself stands above the features whose files it shows, and provides itself here. */
export const AttachmentViewerContext = createContext<AttachmentViewer>(noViewer);

export const useAttachmentViewer = (): AttachmentViewer => useContext(AttachmentViewerContext);
