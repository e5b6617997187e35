import { applyResumeDelta, type ResumeBase } from '@/api/endpoints/chat/resumeProofs';
import { isRecord } from '@/lib/isRecord';
import { id, list } from '@/lib/readers';

export type FeedRecord = Readonly<Record<string, unknown>>;

const ids = list(id);

/**
 * The first snapshot already includes earlier records, so they are skipped. Only new titles are passed on
 * after it, and the conversations of skipped records are marked as changed.
 */
export function untilSnapshot(
  held: ReadonlyMap<string, ResumeBase>,
  pass: (record: FeedRecord) => void,
): (record: FeedRecord) => void {
  const early = new Set<string>();
  const titles = new Map<string, FeedRecord>();
  let begun = false;

  /** Adds what the server has left out of a reply because it is `held` here. */
  const withHeldPart = (stream: unknown) => {
    const conversationId = isRecord(stream) && (id(stream.conversation_id) ?? id(stream.conversationId));
    return conversationId && held.has(conversationId)
      ? applyResumeDelta(stream, held.get(conversationId))
      : stream;
  };

  function begin(snapshot: FeedRecord) {
    begun = true;
    const { streams, reconcile_conversation_ids: changed } = snapshot;
    pass({
      ...snapshot,
      ...(Array.isArray(streams) && { streams: streams.map(withHeldPart) }),
      reconcile_conversation_ids: [...new Set([...(ids(changed) ?? []), ...early])],
    });
    // Passed on without their positions, which lie before the snapshot's.
    for (const title of titles.values()) pass({ ...title, id: undefined, cursor: undefined });
  }

  return (record) => {
    if (begun) return pass(record);
    if (record.type === 'snapshot') return begin(record);
    const conversationId = id(record.conversation_id);
    if (!conversationId) return;
    early.add(conversationId);
    if (record.type === 'conversation_title') titles.set(conversationId, record);
  };
}
