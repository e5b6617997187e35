import { applyResumeDelta, type ResumeBase } from '@/api/endpoints/chat/resumeProofs';
import { isRecord } from '@/lib/isRecord';
import { id, list } from '@/lib/readers';

/** One record of the account feed as it came. */
export type FeedRecord = Readonly<Record<string, unknown>>;

const ids = list(id);

/**
 * Passes records on from the first snapshot. What came before it is part of it, except for titles, which follow,
 * and saved messages, of which the snapshot then names the conversations.
 */
export function untilSnapshot(
  proven: ReadonlyMap<string, ResumeBase>,
  pass: (record: FeedRecord) => void,
): (record: FeedRecord) => void {
  const early = new Set<string>();
  const titles = new Map<string, FeedRecord>();
  let begun = false;

  const whole = (stream: unknown) => {
    const conversationId = isRecord(stream) && (id(stream.conversation_id) ?? id(stream.conversationId));
    return conversationId && proven.has(conversationId)
      ? applyResumeDelta(stream, proven.get(conversationId))
      : stream;
  };

  function begin(snapshot: FeedRecord) {
    begun = true;
    const { streams, reconcile_conversation_ids: changed } = snapshot;
    pass({
      ...snapshot,
      ...(Array.isArray(streams) && { streams: streams.map(whole) }),
      reconcile_conversation_ids: [...new Set([...(ids(changed) ?? []), ...early])],
    });
    // Their positions lie before that of the snapshot.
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
