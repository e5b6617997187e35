/*
 * Uploads, lists, restores and deletes the files of the user's library and builds the addresses
 * that display them. The address methods make no request: they turn a file id and options into a
 * media URL with the access token in it. The other methods go through the request calls, and
 * several lists fall back to an empty array when the answer has no readable files.
 */
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { API_PREFIX } from '@/api/origins/apiOrigins';
import { ApiError } from '@/api/request/apiError';
import { path, withQuery } from '@/api/request/callPaths';
import { answerOf, type CallOptions, get, post, remove, SHORT_TIMEOUT_MS } from '@/api/request/calls';
import { session } from '@/api/session/session';
import { type LocalFile, uploadLocalFile } from '@/api/uploads/uploadLocalFile';
import { anything, flag, id, list, member, number, otherwise, type Read, record, text } from '@/lib/readers';

const libraryFile = record(
  {},
  {
    /** Files without an id are listed, but can't be opened. */
    file_id: id,
    name: text,
    type: text,
    path: text,
    mime_type: text,
    modified: text,
    size: number,
    source_conversation_id: id,
    source_title: text,
    workspace_path: text,
  },
);
export type LibraryFile = Read<typeof libraryFile>;
const libraryFiles = list(libraryFile);

const revision = record(
  { version: number },
  {
    created_at: text,
    note: text,
    job_id: id,
  },
);
export type LibraryRevision = Read<typeof revision>;
const revisions = record(
  {},
  {
    /** Newest first. */
    items: list(revision),
    latest: number,
    shared: flag,
  },
);

/**
 * `download` chooses the address, the `as…` flags choose the format, and the rest goes into the
 * query.
 */
type Rendering = {
  download?: boolean;
  asSpreadsheet?: boolean;
  asSlides?: boolean;
  asPdf?: boolean;
  /**
   * Null and 0 both count as no revision, because kbFileUrl replaces falsy values with undefined.
   */
  rev?: number | null;
  /** Changes with the content, so that caches fetch the new file. */
  cacheVersion?: string | null;
  conversationId?: string | null;
};

/** Only for display: the addresses contain the access token. */
const fileUrl = (kind: 'download' | 'preview', query: Record<string, string | number | undefined>) =>
  mediaUrl(withQuery(`${API_PREFIX}/knowledge-base/${kind}`, query));

/**
 * The first flag that is set wins, in the order spreadsheet, slides, PDF. Without a flag, no
 * format is asked for.
 */
const formatOf = ({ asSpreadsheet, asSlides, asPdf }: Rendering) => {
  if (asSpreadsheet) return 'spreadsheet-html-v9';
  if (asSlides) return 'slides';
  return asPdf ? 'pdf' : undefined;
};

const shortTimeout = { timeoutMs: SHORT_TIMEOUT_MS };

/** The server calls the library "knowledge base", or "kb". */
export const libraryCalls = {
  // Uploads the files one after another, so the result follows the order of the input. A failed
  // upload rejects the whole call and the remaining files aren't sent. An empty input returns an
  // empty list without a request.
  async uploadKbFiles(files: readonly LocalFile[], folder = '/', category = 'My Files') {
    const stored: LibraryFile[] = [];
    // Read once before the loop, so that every file is sent for the same user even if the session
    // changes between two uploads.
    const ownerId = session.getUserId();
    for (const file of files) {
      const upload = uploadLocalFile('/knowledge-base/upload', file, {
        fieldName: 'files',
        fields: { path: folder, category, original_filename: file.name },
        ownerId,
      });
      // One upload can answer with several entries or none, so the result may differ in length
      // from `files`.
      stored.push(...(await answerOf(upload, otherwise(member('files', libraryFiles), []))));
    }
    return stored;
  },
  kbFileUrl: (fileId: string, rendering: Rendering = {}) =>
    fileUrl(rendering.download ? 'download' : 'preview', {
      file_id: fileId,
      as: formatOf(rendering),
      rev: rendering.rev || undefined,
      _cache_v: rendering.cacheVersion || undefined,
      conversation_id: rendering.conversationId || undefined,
    }),
  /** `cacheVersion` must change with the file, so that caches fetch the new picture. */
  kbThumbUrl: (fileId: string, cacheVersion?: string) =>
    fileUrl('preview', {
      file_id: fileId,
      as: 'image-thumb-v1',
      w: 128,
      _cache_v: cacheVersion || undefined,
    }),
  // Just two widths are requested, 240 and 480, which keeps the number of different addresses
  // small: 100 gives 240, 241 gives 480, and 1000 also gives 480.
  kbPageThumbUrl: (fileId: string, cacheVersion?: string, width = 240) =>
    fileUrl('preview', {
      file_id: fileId,
      as: 'page-thumb-v1',
      w: width > 240 ? 480 : 240,
      _cache_v: cacheVersion || undefined,
    }),
  kbRevisions: (fileId: string, conversationId?: string | null) =>
    get(
      withQuery('/knowledge-base/revisions', {
        file_id: fileId,
        conversation_id: conversationId || undefined,
      }),
      revisions,
      shortTimeout,
    ),
  // `version` is the number from a LibraryRevision. The answer carries no typed data, so the list
  // of revisions has to be loaded again to show the new state.
  kbRestoreRevision: (fileId: string, version: number) =>
    post('/knowledge-base/revisions/restore', { file_id: fileId, version }, anything, shortTimeout),
  // The short timeout is spread after opts and replaces any timeoutMs in it, while other options
  // are kept.
  kbFilesByIds: (fileIds: readonly string[], opts?: CallOptions) =>
    post(
      '/knowledge-base/get-files-by-ids',
      { file_ids: fileIds },
      otherwise(member('files', libraryFiles), []),
      { ...opts, ...shortTimeout },
    ),
  kbAllFiles: () =>
    get('/knowledge-base/all-files', otherwise(member('items', libraryFiles), []), shortTimeout),
  async kbDeleteItem({ file_id, path: filePath }: { file_id?: string | null; path?: string | null }) {
    // An empty path would delete the whole library.
    if (!file_id && !filePath) throw new ApiError(400, 'Nothing to delete');
    // The id takes precedence: if both are given, the path is ignored. An empty id counts as
    // missing, so the path is used then.
    return remove(withQuery('/knowledge-base/delete', file_id ? { file_id } : { path: filePath }), anything);
  },
  locateLibraryFile: (fileId: string) =>
    get(path`/files/locate/${fileId}`, record({}, { conversation_id: id, message_id: id }), shortTimeout),
  // Returns the stored entry, whose `file_id` can then be passed to kbFileUrl.
  saveComputerFileToLibrary: (filePath: string) =>
    post('/computer/save-to-library', { path: filePath }, libraryFile),
  deleteNote: (noteId: string) => remove(path`/notes/${noteId}`, anything),
};
