import { isRecord } from '@/lib/isRecord';

/** The place at which a message was added to a running reply. */
export type SteerPoint = {
  client_message_id: string;
  text_offset: number;
  /** The step before the message, if several steps have the same offset. */
  after_tool?: string;
};

type SteerPoints = readonly SteerPoint[];
type ReplyCopy = { text?: string; steers?: readonly unknown[] | null };

function readPoint(value: unknown): SteerPoint | null {
  if (!isRecord(value)) return null;
  const { client_message_id, text_offset, after_tool } = value;
  if (typeof client_message_id !== 'string' || !client_message_id) return null;
  if (typeof text_offset !== 'number' || !Number.isFinite(text_offset) || text_offset < 0) return null;
  return {
    client_message_id,
    text_offset: Math.floor(text_offset),
    ...(typeof after_tool === 'string' && after_tool && { after_tool }),
  };
}

export function normalizeSteers(value: unknown): SteerPoints | undefined {
  if (!Array.isArray(value)) return undefined;
  const points = new Map<string, SteerPoint>();
  for (const entry of value) {
    const point = readPoint(entry);
    if (point && !points.has(point.client_message_id)) points.set(point.client_message_id, point);
  }
  return points.size ? [...points.values()] : undefined;
}

/** Returns the same list if it already has a point for that message, or if the new one isn't valid. */
export function addSteerPoint<Points extends SteerPoints | undefined>(
  points: Points,
  candidate: unknown,
): Points | SteerPoints {
  const point = readPoint(candidate);
  if (!point || points?.some(({ client_message_id }) => client_message_id === point.client_message_id))
    return points;
  return [...(points ?? []), point];
}

/**
 * Merges the points of two copies of a reply, as far as they lie in text that both have. With `keepOwn`, only
 * the points of the first copy are used.
 */
export function replyTextWithSteers(
  copy: ReplyCopy,
  other: ReplyCopy | null | undefined,
  keepOwn = false,
): { text: string; steers: SteerPoints | undefined } {
  const text = copy.text ?? '';
  const ownPoints = normalizeSteers(copy.steers);
  if (keepOwn || !other?.steers?.length || other.steers === copy.steers) return { text, steers: ownPoints };

  const otherText = other.text ?? '';
  const [shorter, longer] = text.length <= otherText.length ? [text, otherText] : [otherText, text];
  if (!longer.startsWith(shorter)) return { text, steers: ownPoints };

  const ownIds = new Set(ownPoints?.map(({ client_message_id }) => client_message_id));
  const otherPoints = (normalizeSteers(other.steers) ?? []).filter(
    (point) => point.text_offset <= shorter.length && !ownIds.has(point.client_message_id),
  );
  return { text, steers: otherPoints.length ? [...(ownPoints ?? []), ...otherPoints] : ownPoints };
}

/** A reply's session id starts like this until the server has named the session. */
const PENDING_SESSION = 'pending:';

export function steersIntoSession(receipt: unknown, sessionId: unknown): boolean {
  if (typeof sessionId !== 'string' || !sessionId || sessionId.startsWith(PENDING_SESSION)) return false;
  return (
    isRecord(receipt) &&
    receipt.queued !== true &&
    (receipt.delivery === 'held' || receipt.delivery === 'steered') &&
    receipt.session_id === sessionId
  );
}
