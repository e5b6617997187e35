export type StreamingAnswer = {
  status: number;
  /** Names are in lower case. */
  headers: Readonly<Record<string, string>>;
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
      // Only an abort closes the connection: on phones, cancelling the body doesn't.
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
