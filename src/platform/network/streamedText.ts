import { createAbortScope } from '@/lib/abortScope';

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

type FetchResponse = {
  readonly status: number;
  readonly headers: Headers;
  readonly body: ReadableStream<Uint8Array> | null;
};

type Fetch = (
  url: string,
  options: Omit<StreamingRequest, 'url' | 'signal'> & { signal: AbortSignal },
) => Promise<FetchResponse>;

export const headersOf = (headers: Headers): Record<string, string> => {
  const byName: Record<string, string> = {};
  headers.forEach((value, name) => {
    byName[name.toLowerCase()] = value;
  });
  return byName;
};

async function* decodedPieces(body: ReadableStream<Uint8Array>): AsyncGenerator<string> {
  const reader = body.getReader();
  const decoder = new TextDecoder();
  for (;;) {
    const { done, value } = await reader.read();
    const piece = done ? decoder.decode() : decoder.decode(value, { stream: true });
    if (piece) yield piece;
    if (done) return;
  }
}

export async function openStream(
  fetch: Fetch,
  { url, signal, ...options }: StreamingRequest,
): Promise<StreamingAnswer> {
  const scope = createAbortScope(signal);

  async function* text(body: ReadableStream<Uint8Array> | null) {
    try {
      if (body) yield* decodedPieces(body);
    } finally {
      // Only an abort closes the connection: on phones, cancelling the body doesn't.
      scope.cleanup();
      scope.abort();
    }
  }

  try {
    const { status, headers, body } = await fetch(url, { ...options, signal: scope.signal });
    return { status, headers: headersOf(headers), text: text(body) };
  } catch (error) {
    scope.cleanup();
    throw error;
  }
}
