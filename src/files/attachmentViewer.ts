import { createContext, useContext } from 'react';

export type ViewerKind =
  | 'image'
  | 'video'
  | 'audio'
  | 'pdf'
  | 'slides'
  | 'spreadsheet'
  | 'markdown'
  | 'text'
  | 'html'
  | 'archive'
  | 'model'
  | 'other';

/** A file to be shown full-screen. */
export type ViewerItem = {
  name?: string;
  /** A server address or that of a local copy. */
  uri?: string;
  /** The server address of a local copy. */
  sourceUri?: string;
  mime?: string;
  /** Found out from name and address when missing. */
  kind?: ViewerKind;
  /** Set for files of the library. */
  fileId?: string;
  /** Pictures of the pages of a document. */
  pages?: readonly string[];
  /** Tells the entries of a gallery apart. */
  key?: string;
  /** Seconds. */
  duration?: number;
  /** Shows the message that holds the file. */
  onLocate?: () => void;
};

export type AttachmentViewer = {
  /** `stack` leaves the files that are open below. */
  open: (item: ViewerItem, options?: { stack?: boolean }) => void;
  /** Shows the items as one gallery that starts at the given place. */
  openGallery: (items: readonly ViewerItem[], index: number) => void;
  /** Gets a file ready that is likely to be opened. */
  preload: (item: ViewerItem) => void;
};

const noViewer: AttachmentViewer = { open: () => {}, openGallery: () => {}, preload: () => {} };

/** The viewer itself stands above the features whose files it shows, and provides itself here. */
export const AttachmentViewerContext = createContext<AttachmentViewer>(noViewer);

export const useAttachmentViewer = (): AttachmentViewer => useContext(AttachmentViewerContext);
