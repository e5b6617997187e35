import { applyResumeDelta, type ResumeBase } from '@/api/endpoints/chat/resumeProofs';
import { isRecord } from '@/lib/isRecord';
import { id, list } from '@/lib/readers';

export type FeedRecord = Readonly<Record<string, unknown>>;

const readIds = list(id);

/**
 * Wraps `onRecord`, which then gets no records before the first snapshot: the snapshot already includes them.
 * Only new titles are passed on after it, and the conversations of skipped records are marked as changed.
 */
export function skipUntilSnapshot(
  shownReplies: ReadonlyMap<string, ResumeBase>,
  onRecord: (record: FeedRecord) => void,
): (record: FeedRecord) => void {
  const skippedIds = new Set<string>();
  const titles = new Map<string, FeedRecord>();
  let hasSnapshot = false;

  /** Adds the part of a reply that the server has left out, because this device already shows it. */
  const withShownPart = (stream: unknown) => {
    const conversationId = isRecord(stream) && (id(stream.conversation_id) ?? id(stream.conversationId));
    return conversationId && shownReplies.has(conversationId)
      ? applyResumeDelta(stream, shownReplies.get(conversationId))
      : stream;
  };

  function applySnapshot(snapshot: FeedRecord) {
    hasSnapshot = true;
    const { streams, reconcile_conversation_ids: changed } = snapshot;
    onRecord({
      ...snapshot,
      ...(Array.isArray(streams) && { streams: streams.map(withShownPart) }),
      reconcile_conversation_ids: [...new Set([...(readIds(changed) ?? []), ...skippedIds])],
    });
    // Passed on without their positions, which lie before the snapshot's.
    for (const title of titles.values()) onRecord({ ...title, id: undefined, cursor: undefined });
  }

  return (record) => {
    if (hasSnapshot) return onRecord(record);
    if (record.type === 'snapshot') return applySnapshot(record);
    const conversationId = id(record.conversation_id);
    if (!conversationId) return;
    skippedIds.add(conversationId);
    if (record.type === 'conversation_title') titles.set(conversationId, record);
  };
}
