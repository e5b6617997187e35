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
  /** 0 if unknown. */
  total: number;
  /** Shown instead of the numbers. */
  label?: string;
};

export type PreviewAction = {
  /**
   * Only set for the viewer's own actions. A caller's action that opens another app is recognised by its
   * label, `openOther`.
   */
  id?: 'save' | 'share' | 'open';
  label: string;
  /** `revision` is the displayed version if the user has chosen one. The action reports failures itself. */
  onPress: (revision: number | null, onProgress: (progress: ActionProgress) => void) => Promise<void>;
};

/** A file for the viewer. Either `uri` or `text` must be set. */
export type ViewerItem = {
  name?: string;
  /** An address on the server or a local URI. */
  uri?: string;
  /** The address on the server if `uri` is a local copy. */
  sourceUri?: string;
  mime?: string;
  /** Default: derived from the name and address. */
  kind?: ViewerKind;
  fileId?: string;
  /** Shown instead of downloading the file. */
  text?: string;
  pages?: readonly string[];
  /** Number and sizes of the pages, if already known. */
  pageDocument?: PagedDocument;
  loadPage?: (page: string) => Promise<string>;
  /** Default: the usual actions for this kind of file. */
  actions?: readonly PreviewAction[];
  /** Shows a picture or video on a normal page instead of a black one. */
  library?: boolean;
  /** Unique within a gallery. */
  key?: string;
  /** In seconds. */
  duration?: number;
  onLocate?: () => void;
};
