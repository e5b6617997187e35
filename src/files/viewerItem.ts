import type { PagedDocument } from './pagedDocument';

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

export type ActionProgress = {
  received: number;
  /** 0 when it is not known. */
  total: number;
  /** Shown instead of the two. */
  label?: string;
};

/** Something that can be done with a file while it is shown. */
export type PreviewAction = {
  /** Which of the viewer's own it is. That of a caller is known to open another app by `openOther` as its label. */
  id?: 'save' | 'share' | 'open';
  label: string;
  /** Gets the version on show, if one was chosen. Tells of its failures itself. */
  onPress: (revision: number | null, onProgress: (progress: ActionProgress) => void) => Promise<void>;
};

/** A file to be shown full-screen: it has an address or a text. */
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
  /** Shown instead of a fetched file. */
  text?: string;
  /** Pictures of the pages of a document. */
  pages?: readonly string[];
  /** What is known of the pages, so that nobody has to ask. */
  pageDocument?: PagedDocument;
  /** Fetches the picture of a page and gives its local address. */
  loadPage?: (page: string) => Promise<string>;
  /** Those that suit the file, when missing. */
  actions?: readonly PreviewAction[];
  /** Stands on a page like other documents, not on black. */
  library?: boolean;
  /** Tells the entries of a gallery apart. */
  key?: string;
  /** Seconds. */
  duration?: number;
  /** Shows the message that holds the file. */
  onLocate?: () => void;
};
