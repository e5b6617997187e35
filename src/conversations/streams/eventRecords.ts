import { createParser } from 'eventsource-parser';
import { noteRequestSuccess } from '@/api/connection/connectionStatus';
import { parseJson } from '@/lib/parseJson';

const NOTE_EVERY_MS = 1000;
const END_MARK = '[DONE]';

let notedAt = 0;

/** Text on any chat stream shows that the server is there; once a second is enough to say so. */
function noteAlive() {
  const now = Date.now();
  if (now - notedAt < NOTE_EVERY_MS) return;
  notedAt = now;
  noteRequestSuccess();
}

export type StreamRecord = {
  /** Where a new stream can go on from; only some streams number their records. */
  id: string | undefined;
  /** Undefined when what came is no JSON. */
  value: unknown;
};

/** Reads a chat stream to its end. `onText` hears of every piece, also of one that only keeps the line open. */
export async function readRecords(
  text: AsyncIterable<string>,
  onRecord: (record: StreamRecord) => void,
  onText: (piece: string) => void = () => {},
): Promise<void> {
  const parser = createParser({
    onEvent({ id, data }) {
      const content = data.trim();
      if (content && content !== END_MARK) onRecord({ id, value: parseJson(content) });
    },
  });
  for await (const piece of text) {
    noteAlive();
    onText(piece);
    parser.feed(piece);
  }
  // The server may close right after a record, without the blank line that ends it.
  parser.feed('\n\n');
}
