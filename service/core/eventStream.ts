/*
 * Answers a request with server-sent events and hands the caller a stream to send records on. The
 * body's `start` runs while it is constructed, so `opened` is called before the response is
 * returned. Closing, cutting and a client that goes away all pass through `end`, which stops the
 * pings and calls `onClose` once.
 */
import type { ApiContext } from './http';

const PING_MS = 15_000;

export type EventStream = {
  /**
   * `position` becomes the event's `id`, which a browser's EventSource sends back as
   * `Last-Event-ID` when it reconnects.
   */
  send(record: unknown, position?: string): void;
  close(): void;
  /** Breaks the connection as a bad network does. */
  cut(): void;
  readonly closed: boolean;
};

export function eventStream(
  c: ApiContext,
  opened: (stream: EventStream) => void,
  onClose: (stream: EventStream) => void = () => {},
): Response {
  const encoder = new TextEncoder();
  let ping: NodeJS.Timeout;
  let closed = false;
  let stream: EventStream;

  const end = () => {
    if (closed) return;
    // Set before `onClose`, so that records sent from there are dropped and a second end does
    // nothing.
    closed = true;
    clearInterval(ping);
    onClose(stream);
  };
  const body = new ReadableStream<Uint8Array>({
    start(controller) {
      const write = (text: string) => {
        if (!closed) controller.enqueue(encoder.encode(text));
      };
      stream = {
        send: (record, position) =>
          write(`${position === undefined ? '' : `id: ${position}\n`}data: ${JSON.stringify(record)}\n\n`),
        close() {
          if (closed) return;
          end();
          controller.close();
        },
        cut() {
          end();
          c.env.incoming.socket.destroy();
        },
        get closed() {
          return closed;
        },
      };
      ping = setInterval(() => write(': ping\n\n'), PING_MS);
      // Sends the headers at once.
      write(': open\n\n');
      opened(stream);
    },
    cancel: end,
  });
  c.header('Content-Type', 'text/event-stream');
  c.header('Cache-Control', 'no-cache');
  return c.body(body);
}
