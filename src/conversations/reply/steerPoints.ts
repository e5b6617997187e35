import { isRecord } from '@/lib/isRecord';

/** Where a message that the user sent while a reply ran entered that reply. */
export type SteerPoint = {
  client_message_id: string;
  /** Position in the reply's text. */
  text_offset: number;
  /** The step after which it entered; decides among steps at the same offset. */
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

/** The points that can be read, one for each message; nothing when there is none. */
export function normalizeSteers(value: unknown): SteerPoints | undefined {
  if (!Array.isArray(value)) return undefined;
  const points = new Map<string, SteerPoint>();
  for (const entry of value) {
    const point = readPoint(entry);
    if (point && !points.has(point.client_message_id)) points.set(point.client_message_id, point);
  }
  return points.size ? [...points.values()] : undefined;
}

/** The list with one more point; the same list when it has that message or the point can't be read. */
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
 * The text of one copy of a reply with the points of both, as far as they lie in the text that both share.
 * With `keepOwn` the first copy knows all of its points.
 */
export function replyTextWithSteers(
  copy: ReplyCopy,
  other: ReplyCopy | null | undefined,
  keepOwn = false,
): { text: string; steers: SteerPoints | undefined } {
  const text = copy.text ?? '';
  const own = normalizeSteers(copy.steers);
  if (keepOwn || !other?.steers?.length || other.steers === copy.steers) return { text, steers: own };

  const otherText = other.text ?? '';
  const [shorter, longer] = text.length <= otherText.length ? [text, otherText] : [otherText, text];
  if (!longer.startsWith(shorter)) return { text, steers: own };

  const known = new Set(own?.map(({ client_message_id }) => client_message_id));
  const added = (normalizeSteers(other.steers) ?? []).filter(
    (point) => point.text_offset <= shorter.length && !known.has(point.client_message_id),
  );
  return { text, steers: added.length ? [...(own ?? []), ...added] : own };
}

/** Stands for the session of a reply until the server has named it. */
const PENDING_SESSION = 'pending:';

/** Whether a message became part of the reply of that session, by the receipt that the server gave for it. */
export function steersIntoSession(receipt: unknown, sessionId: unknown): boolean {
  if (typeof sessionId !== 'string' || !sessionId || sessionId.startsWith(PENDING_SESSION)) return false;
  return (
    isRecord(receipt) &&
    receipt.queued !== true &&
    (receipt.delivery === 'held' || receipt.delivery === 'steered') &&
    receipt.session_id === sessionId
  );
}
