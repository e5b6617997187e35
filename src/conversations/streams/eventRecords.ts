import { createParser } from 'eventsource-parser';
import { noteRequestSuccess } from '@/api/connection/connectionStatus';
import { parseJson } from '@/lib/parseJson';

const NOTE_EVERY_MS = 1000;
const END_MARK = '[DONE]';

let notedAt = 0;

function noteConnection() {
  const now = Date.now();
  if (now - notedAt < NOTE_EVERY_MS) return;
  notedAt = now;
  noteRequestSuccess();
}

type StreamRecord = {
  /** The position from which a new stream can continue. Only some streams have it. */
  id: string | undefined;
  /** Undefined if the record isn't valid JSON. */
  value: unknown;
};

/**
 * Reads a stream of server-sent events to its end. `onText` gets all text, including that which only keeps the
 * connection open.
 */
export async function readRecords(
  text: AsyncIterable<string>,
  onRecord: (record: StreamRecord) => void,
  onText: (chunk: string) => void = () => {},
): Promise<void> {
  const parser = createParser({
    onEvent({ id, data }) {
      const content = data.trim();
      if (content && content !== END_MARK) onRecord({ id, value: parseJson(content) });
    },
  });
  for await (const chunk of text) {
    noteConnection();
    onText(chunk);
    parser.feed(chunk);
  }
  // The server may close the stream without the blank line that ends a record.
  parser.feed('\n\n');
}
