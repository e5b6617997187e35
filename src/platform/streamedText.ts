/** One HTTP answer read while it arrives. */
export type StreamingAnswer = {
  status: number;
  /** By name in lower case. */
  headers: Readonly<Record<string, string>>;
  /** Pieces as they come. Ends with the answer; fails when the connection breaks or the signal aborts. */
  text: AsyncIterable<string>;
};

export type StreamingRequest = {
  url: string;
  method?: string;
  headers?: Readonly<Record<string, string>>;
  body?: string;
  signal?: AbortSignal;
};

type Fetched = {
  readonly status: number;
  readonly headers: Headers;
  readonly body: ReadableStream<Uint8Array> | null;
};

export const headersOf = (headers: Headers): Record<string, string> => {
  const named: Record<string, string> = {};
  headers.forEach((value, name) => {
    named[name.toLowerCase()] = value;
  });
  return named;
};

/** A reader that stops early ends the connection. */
async function* piecesOf(body: ReadableStream<Uint8Array>): AsyncGenerator<string> {
  const reader = body.getReader();
  const decoder = new TextDecoder();
  let ended = false;
  try {
    for (;;) {
      const { done, value } = await reader.read();
      const piece = done ? decoder.decode() : decoder.decode(value, { stream: true });
      if (piece) yield piece;
      if (done) break;
    }
    ended = true;
  } finally {
    if (!ended) reader.cancel().catch(() => {});
  }
}

async function* nothing(): AsyncGenerator<string> {}

export const streamingAnswer = ({ status, headers, body }: Fetched): StreamingAnswer => ({
  status,
  headers: headersOf(headers),
  text: body ? piecesOf(body) : nothing(),
});
