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

type Fetch = (
  url: string,
  options: Omit<StreamingRequest, 'url' | 'signal'> & { signal: AbortSignal },
) => Promise<Fetched>;

export const headersOf = (headers: Headers): Record<string, string> => {
  const named: Record<string, string> = {};
  headers.forEach((value, name) => {
    named[name.toLowerCase()] = value;
  });
  return named;
};

async function* piecesOf(body: ReadableStream<Uint8Array>): AsyncGenerator<string> {
  const reader = body.getReader();
  const decoder = new TextDecoder();
  for (;;) {
    const { done, value } = await reader.read();
    const piece = done ? decoder.decode() : decoder.decode(value, { stream: true });
    if (piece) yield piece;
    if (done) return;
  }
}

/** Follows the caller's signal, and can be told to stop by itself as well. */
function ownSignal(signal: AbortSignal | undefined) {
  const source = new AbortController();
  const stop = () => source.abort();
  if (signal?.aborted) stop();
  signal?.addEventListener('abort', stop);
  return { signal: source.signal, stop, release: () => signal?.removeEventListener('abort', stop) };
}

export async function openStream(
  fetch: Fetch,
  { url, signal, ...options }: StreamingRequest,
): Promise<StreamingAnswer> {
  const call = ownSignal(signal);

  async function* text(body: ReadableStream<Uint8Array> | null) {
    try {
      if (body) yield* piecesOf(body);
    } finally {
      // A reader that stops early would leave the connection open: on phones, cancelling the body doesn't end it.
      call.release();
      call.stop();
    }
  }

  try {
    const { status, headers, body } = await fetch(url, { ...options, signal: call.signal });
    return { status, headers: headersOf(headers), text: text(body) };
  } catch (error) {
    call.release();
    throw error;
  }
}
