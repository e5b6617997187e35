/*
 * Lists the files and media of a chat, uploads files into its sandbox and builds their download
 * addresses. Listings are read leniently: an answer in an unexpected form gives an empty list, and
 * missing fields get defaults. Uploads run one after another, and every file that the server
 * stored becomes an attachment block. At the end, uploaded pictures go into the image cache,
 * provided that the same account is still signed in.
 */
import { mediaUrl } from '@/api/addresses/mediaAddresses';
import {
  API_ORIGINS,
  API_PREFIX,
  apiBaseUrl,
  CN_APP_ORIGIN,
  CN_APP_ROOT,
  canonicalApiUrl,
} from '@/api/origins/apiOrigins';
import type { FileBlock } from '@/api/records/attachmentBlock';
import { path, withFormQuery, withQuery } from '@/api/request/callPaths';
import { answerOf, get, remove, SHORT_TIMEOUT_MS } from '@/api/request/calls';
import { session } from '@/api/session/session';
import { type LocalFile, uploadLocalFile } from '@/api/uploads/uploadLocalFile';
import type { UploadOptions } from '@/api/uploads/uploadRetries';
import { sessionForChatFile } from '@/api/uploads/uploadWatch';
import { cacheChatImage } from '@/cache/media/chatImages';
import {
  flag,
  id,
  list,
  member,
  nothing,
  number,
  oneOf,
  otherwise,
  type Read,
  record,
  text,
} from '@/lib/readers';

/** The gateway of the international origin refuses larger files. */
const MAX_UPLOAD_ABROAD = 95 * 1024 * 1024;

const serverFile = record(
  {},
  {
    id,
    file_id: id,
    app_id: id,
    type: text,
    name: text,
    ext: text,
    mime: text,
    size: number,
    version: number,
    /** "ai" or "user". */
    origin: text,
    updated_at: text,
    created_at: text,
    message_id: id,
    icon_url: text,
    icon_bg: text,
    app_token: text,
    app_url: text,
  },
);

export type ConversationFile = ReturnType<typeof conversationFile>;

/**
 * The prefixes keep files and apps with equal ids apart: file 7 becomes "file:7" and app 7
 * "app:7". Callers must first drop entries that have neither id, or the result would be
 * "app:undefined".
 */
const conversationFile = (file: Read<typeof serverFile>) => ({
  ...file,
  id: file.id ?? (file.file_id ? `file:${file.file_id}` : `app:${file.app_id}`),
  type: file.type ?? 'document',
  origin: file.origin ?? 'ai',
  name: file.name ?? '',
});

const serverMedia = record(
  { src: text, type: oneOf('image', 'video') },
  {
    key: text,
    db_id: id,
    message_id: id,
    role: text,
    timestamp: text,
    name: text,
    alt: text,
    mime: text,
    size: number,
    expired: flag,
  },
);

export type ConversationMediaItem = ReturnType<typeof mediaItem>;

/**
 * Any role except "user", also a missing one, counts as the assistant's. An unknown size stays
 * null, so that it can't be mistaken for an empty file.
 */
const mediaItem = (item: Read<typeof serverMedia>) => ({
  key: item.key ?? '',
  db_id: item.db_id ?? '',
  message_id: item.message_id ?? '',
  role: item.role === 'user' ? 'user' : 'assistant',
  timestamp: item.timestamp ?? '',
  type: item.type,
  src: item.src,
  name: item.name ?? '',
  alt: item.alt ?? '',
  mime: item.mime ?? '',
  size: item.size ?? null,
  expired: item.expired ?? false,
});

const mediaPage = record({}, { items: list(serverMedia), hasMore: flag });

/**
 * Only `path` is required, because the download address is built from it.
 */
const storedFile = record({ path: text }, { original_filename: text, filename: text, size: number });
const storedFiles = otherwise(member('files', list(storedFile)), []);

export type ChatUpload = LocalFile & {
  size?: number | null;
  isImage?: boolean;
  isVideo?: boolean;
  /** Sent at full size. */
  original?: boolean;
};

const sandboxFileUrl = (conversationId: string, filePath: string): string =>
  mediaUrl(API_PREFIX + withQuery(path`/sandbox/${conversationId}/files/download`, { path: filePath }));

function uploadAddress(conversationId: string, size: number): string {
  const address = path`/sandbox/${conversationId}/files/upload`;
  // Exactly 95 MiB (99,614,720 bytes) still goes to the current origin. A file of unknown size
  // arrives here as 0 and does so too.
  const isTooLarge = size > MAX_UPLOAD_ABROAD && apiBaseUrl() !== CN_APP_ORIGIN;
  return isTooLarge && API_ORIGINS.includes(CN_APP_ORIGIN) ? CN_APP_ROOT + address : address;
}

/** The server unpacks archives, so one file can become several. */
async function uploadFile(
  conversationId: string,
  file: ChatUpload,
  options: Pick<UploadOptions, 'onPercent' | 'ownerId' | 'signal'>,
): Promise<FileBlock[]> {
  const upload = uploadLocalFile(uploadAddress(conversationId, file.size ?? 0), file, {
    fieldName: 'files',
    fields: { original_filename: file.name },
    session: sessionForChatFile(file),
    ...options,
  });
  const stored = await answerOf(upload, storedFiles);
  // Files from an archive have names and sizes of their own.
  const singleFile = stored.length === 1 ? file : undefined;
  // For a single stored file the chosen name wins, but the size from the server does. Files of an
  // archive use only what the server tells about them.
  return stored.map((uploaded) => ({
    type: 'attachment',
    name: singleFile?.name || uploaded.original_filename || uploaded.filename || 'file',
    // The address becomes part of the message, so it must not contain the access token.
    href: canonicalApiUrl(sandboxFileUrl(conversationId, uploaded.path)),
    file_path: uploaded.path,
    size: uploaded.size ?? singleFile?.size ?? 0,
  }));
}

export const chatFileCalls = {
  getConversationFiles: async (conversationId: string) => {
    const address = withQuery(path`/files/conversation/${conversationId}`, { all: 1 });
    const files = await get(address, otherwise(member('items', list(serverFile)), []), {
      timeoutMs: SHORT_TIMEOUT_MS,
    });
    return { items: files.filter((file) => file.file_id || file.app_id).map(conversationFile) };
  },
  /** `before` is the `db_id` of the oldest item that is already loaded. */
  async getConversationMedia(conversationId: string, { limit, before, signal }: MediaPageOptions = {}) {
    const address = withFormQuery(path`/conversations/${conversationId}/media`, {
      limit,
      before: before || undefined,
    });
    // An unreadable answer becomes an empty page without `hasMore`, which ends the paging instead
    // of failing.
    const page = await get(address, otherwise(mediaPage, {}), { signal, timeoutMs: SHORT_TIMEOUT_MS });
    // A page can get shorter here, so its length doesn't tell whether older items exist; `hasMore`
    // does.
    const items = (page.items ?? []).filter(({ src }) => src);
    return { items: items.map(mediaItem), hasMore: page.hasMore === true };
  },

  async uploadSandboxFiles(
    conversationId: string,
    files: readonly ChatUpload[],
    onPercent?: (percent: number) => void,
    signal?: AbortSignal | null,
  ): Promise<FileBlock[]> {
    // Read once, before the first upload: another account may sign in while the files are being
    // sent, and the rest must still belong to this one.
    const ownerId = session.getUserId();
    const blocks: FileBlock[] = [];
    const pictures: { href: string; uri: string }[] = [];
    // One at a time, so the blocks keep the order of the files. If an upload fails, the whole call
    // rejects: later files aren't sent, and the blocks collected so far aren't returned.
    for (const [index, file] of files.entries()) {
      const stored = await uploadFile(conversationId, file, {
        signal,
        ownerId,
        // Files count equally, whatever their size. With the second of four files at 50 percent,
        // (1 + 0.5) * 100 / 4 = 37.5 is reported as 38.
        onPercent: (percent) => onPercent?.(Math.round(((index + percent / 100) * 100) / files.length)),
      });
      blocks.push(...stored);
      // The cache key is the same `href` that the block carries, so it must not be built in
      // another way here.
      if (file.isImage && stored[0]) pictures.push({ href: stored[0].href, uri: file.uri });
    }
    // After a change of account the pictures aren't cached. `allSettled` keeps a failed cache
    // write from failing an upload that has already succeeded.
    if (session.getUserId() === ownerId) {
      await Promise.allSettled(pictures.map(({ href, uri }) => cacheChatImage(href, uri)));
    }
    return blocks;
  },
  discardStagedFile: (conversationId: string, filePath: string) =>
    remove(withQuery(path`/sandbox/${conversationId}/files/staged`, { path: filePath }), nothing),
  /** Only for display: the address contains the access token. */
  sandboxFileUrl,
};

type MediaPageOptions = { limit?: number; before?: string | null; signal?: AbortSignal | null };
