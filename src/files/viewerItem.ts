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
  /** In bytes. `total` is 0 if unknown. */
  received: number;
  total: number;
  /** Shown instead of the amounts. */
  label?: string;
};

export type PreviewAction = {
  /**
   * Only set for the viewer's own actions. A caller's action that opens another app is recognised by its
   * label.
   */
  id?: 'save' | 'share' | 'open';
  label: string;
  /** `revision` is the version that the user has chosen, or null. The action reports failures itself. */
  onPress: (revision: number | null, onProgress: (progress: ActionProgress) => void) => Promise<void>;
};

/** Either `uri` or `text` must be set. */
export type ViewerItem = {
  name?: string;
  uri?: string;
  /** The address on the server if `uri` is a local copy. */
  sourceUri?: string;
  mime?: string;
  /** Defaults to the kind that follows from the name and address. */
  kind?: ViewerKind;
  /** Id in the user's library. Pictures and videos without one are shown on a black page. */
  fileId?: string;
  /** Shown instead of downloading the file. */
  text?: string;
  /** Addresses of page images. */
  pages?: readonly string[];
  pageDocument?: PagedDocument;
  /** Returns the URI of a page image. */
  loadPage?: (page: string) => Promise<string>;
  /** Defaults to the usual actions for this kind of file. */
  actions?: readonly PreviewAction[];
  /** On a normal page, shows a picture or video below the top bar instead of behind it. */
  library?: boolean;
  /** Unique within a gallery. */
  key?: string;
  /** In seconds. */
  duration?: number;
  /** Shows the file's message in its chat. */
  onLocate?: () => void;
};
