/*
 * Collects the JSON records of an event stream for tests; without a condition it reads to the end.
 */
import { isRecord } from '../core/http';

/** Reads records of an event stream until one matches, then disconnects. */
export async function readEvents(
  answer: Response,
  until: (event: Record<string, unknown>) => boolean = () => false,
): Promise<Record<string, unknown>[]> {
  const events: Record<string, unknown>[] = [];
  if (!answer.body) return events;
  let text = '';
  const decoder = new TextDecoder();
  for await (const piece of answer.body) {
    // `stream: true` keeps a character that is split between two pieces.
    text += decoder.decode(piece, { stream: true });
    const records = text.split('\n\n');
    // The last part may be an unfinished record, so it waits for the next piece.
    text = records.pop() ?? '';
    for (const record of records) {
      const data = /^data: (.*)$/m.exec(record)?.[1];
      const event: unknown = data ? JSON.parse(data) : null;
      if (!isRecord(event)) continue;
      events.push(event);
      if (until(event)) return events;
    }
  }
  return events;
}
