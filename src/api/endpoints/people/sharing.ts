/*
 * Covers both sides of sharing. The owner's calls set access, make links to chats, and renew or
 * revoke them, using the normal signed-in requests. The viewer's calls go through
 * `shareViewerRequest` and are identified by the token of a link. For a share with a password, the
 * viewer first calls the matching unlock method and then passes the `unlock` value it returns as
 * `unlockToken` when loading the content.
 */
import { shareViewerRequest } from '@/api/addresses/shareAddresses';
import { type ShareAccess, shareAccess } from '@/api/records/shareAccess';
import { path, withQuery } from '@/api/request/callPaths';
import { answerOf, type CallOptions, get, post, put, remove } from '@/api/request/calls';
import { retryOnce } from '@/api/request/lostAnswers';
import {
  anything,
  flag,
  id,
  list,
  nameText,
  number,
  orNull,
  otherwise,
  type Read,
  record,
  text,
} from '@/lib/readers';

/** Chats are identified by the token of their link, files and apps by their id. */
export type SharedKind = 'chat' | 'file' | 'app';
type ShareScope = 'conversation' | 'message';

/**
 * A field that is left out isn't sent, while null is. So `password: null` is a different request
 * from one without `password`.
 */
export type ShareAccessPatch = {
  visibility?: NonNullable<ShareAccess['visibility']>;
  grant_user_ids?: readonly string[];
  password?: string | null;
  pinned_version?: string | null;
};

/**
 * `token` is required because refreshing and revoking a link both need it; `url` may be missing.
 */
const shareLink = record({ token: text }, { url: text });

const sharedWithMeItem = record(
  { resource_id: id },
  {
    kind: text,
    title: nameText,
    mime_type: text,
    granted_at: text,
    owner: record({}, { name: nameText }),
    share_token: text,
    url: text,
  },
);
export type SharedWithMeItem = Read<typeof sharedWithMeItem>;
const sharedWithMe = record({}, { items: list(sharedWithMeItem) });

/**
 * Nothing is required here, not even `messages`, so a viewer must cope with a chat that has no
 * title or no messages.
 */
const sharedConversation = record(
  {},
  {
    title: nameText,
    snapshot_at: text,
    created_at: text,
    messages: list(
      record(
        {},
        {
          id,
          role: text,
          text,
          /** Only set if another member than the owner wrote the message. */
          writer: record({}, { user_id: id, name: nameText }),
          imported_history: flag,
          attachments: list(record({ id }, { name: text, mime_type: text })),
        },
      ),
    ),
  },
);
export type SharedConversation = Read<typeof sharedConversation>;

const sharedFile = record(
  {},
  {
    name: text,
    /** For a "folder", `count` and `items` describe its content. */
    type: text,
    mime_type: text,
    count: number,
    items: list(record({}, { name: text, type: text })),
  },
);
export type SharedFileInfo = Read<typeof sharedFile>;

/** The value for `SHARE_UNLOCK_HEADER`. Never store it. */
const unlockReply = record({}, { unlock: text });

/**
 * Narrower than `CallOptions`: a viewer's request can be cancelled, but takes no other option of a
 * normal call.
 */
type ViewOptions = { signal?: AbortSignal | null };

export const sharingCalls = {
  getShareAccess: (kind: SharedKind, resourceId: string, opts?: CallOptions) =>
    get(path`/share-access/${kind}/${resourceId}`, shareAccess, opts),
  // Returns the access as it is after the change, in the same form as `getShareAccess`.
  putShareAccess: (kind: SharedKind, resourceId: string, body: ShareAccessPatch, opts?: CallOptions) =>
    retryOnce(() => put(path`/share-access/${kind}/${resourceId}`, body, shareAccess, opts)),

  // Null is a valid answer here and means there is no link to show, so it isn't a failure.
  // `message_id` is sent even if no message is given.
  getConversationShare: (
    conversationId: string,
    messageId: string | null | undefined,
    scope: ShareScope,
    opts?: CallOptions,
  ) =>
    get(
      withQuery(path`/conversations/${conversationId}/share`, { message_id: messageId ?? '', scope }),
      orNull(shareLink),
      opts,
    ),
  // Leaving out `access` creates a public link, and leaving out `scope` shares the whole
  // conversation. Pass "private" explicitly where the link mustn't be open to everybody.
  createConversationShare: (
    conversationId: string,
    messageId?: string | null,
    scope: ShareScope = 'conversation',
    access: 'public' | 'private' = 'public',
    opts?: CallOptions,
  ) =>
    post(
      path`/conversations/${conversationId}/share`,
      { message_id: messageId ?? '', scope, access },
      shareLink,
      opts,
    ),
  // By default `all_snapshots` becomes undefined instead of being sent as false; with true it goes
  // into the query.
  revokeConversationShare: (
    conversationId: string,
    token: string,
    allSnapshots = false,
    opts?: CallOptions,
  ) =>
    remove(
      withQuery(path`/conversations/${conversationId}/share/${token}`, {
        all_snapshots: allSnapshots || undefined,
      }),
      anything,
      opts,
    ),
  /** The link shows a copy of the chat. This updates the copy. */
  refreshConversationShare: (conversationId: string, token: string, opts?: CallOptions) =>
    post(
      path`/conversations/${conversationId}/share/${token}/refresh`,
      {},
      orNull(record({}, { snapshot_at: text })),
      opts,
    ),

  // An answer that the reader refuses is replaced by an empty record, and missing `items` by an
  // empty list, so the caller can loop over `items` without a check. A request that fails still
  // rejects.
  getSharedWithMe: async (opts?: CallOptions) => {
    const answer = await get('/share-access/shared-with-me', otherwise(sharedWithMe, {}), opts);
    return { items: answer.items ?? [] };
  },
  // `kind` is any string, not a `SharedKind`, because the listed items carry it as plain text and
  // it is passed back unchanged.
  removeSharedWithMe: (kind: string, resourceId: string, opts?: CallOptions) =>
    remove(path`/share-access/shared-with-me/${kind}/${resourceId}`, anything, opts),

  // Call it without `unlockToken` first; the token is needed only after a password has been
  // entered.
  getSharedConversation: (token: string, unlockToken?: string | null, { signal }: ViewOptions = {}) =>
    answerOf(
      shareViewerRequest(path`/share/conversation/${token}`, { signal }, unlockToken),
      sharedConversation,
    ),
  // The password travels in the body, not in the address, since addresses tend to end up in logs.
  // `unlock` can be missing from a readable answer, so check it before loading the chat.
  unlockSharedConversation: (token: string, password: string) =>
    answerOf(
      shareViewerRequest(path`/share/conversation/${token}/unlock`, { method: 'POST', body: { password } }),
      unlockReply,
    ),
  // Serves single files and folders alike; the `type` in the answer tells which one it is.
  getSharedFile: (token: string, unlockToken?: string | null, { signal }: ViewOptions = {}) =>
    answerOf(shareViewerRequest(path`/knowledge-base/shared/${token}`, { signal }, unlockToken), sharedFile),
  // Its `unlock` value belongs to `getSharedFile` with the same link token.
  unlockSharedFile: (token: string, password: string) =>
    answerOf(
      shareViewerRequest(path`/knowledge-base/shared/${token}/unlock`, {
        method: 'POST',
        body: { password },
      }),
      unlockReply,
    ),
};
