/*
 * Makes chosen requests fail on purpose: with a given status, late, or by a broken connection.
 * `add` queues a fault, and `failWhenAsked` takes the first one that fits a request and counts it
 * down. `refuseWhenDown` deals with whole ports, and also records the requests it lets through
 * until their responses close. `add` and `setUp` use that record to break answers that are still
 * running.
 */
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import type { MiddlewareHandler } from 'hono';
import type { ContentfulStatusCode } from 'hono/utils/http-status';
import { type ApiContext, type ApiEnv, type Fields, isRecord, type PortName, textOf } from './http';

type Fault = {
  /** Below the API root, without a query; "*" matches any part. */
  path: RegExp;
  method: string;
  times: number;
  status: ContentfulStatusCode | null;
  headers: Record<string, string>;
  body: unknown;
  delayMs: number;
  /** Cuts the connection after this many bytes of the real answer. */
  dropAfter: number | null;
};

const patternOf = (path: string) =>
  new RegExp(`^${path.replace(/[.+?^${}()|[\]\\]/g, '\\$&').replaceAll('*', '.*')}$`);

/**
 * What the request leaves out means any path, any method, one time and no delay. `drop: 5` cuts
 * after five bytes, `drop: true` becomes 0 and cuts before any answer, and no `drop` becomes null.
 */
function readFault(body: Fields): Fault {
  const headers = isRecord(body.headers) ? body.headers : {};
  return {
    path: patternOf(textOf(body.path) || '*'),
    method: textOf(body.method).toUpperCase(),
    times: Number(body.times ?? 1),
    status: typeof body.status === 'number' ? (body.status as ContentfulStatusCode) : null,
    headers: Object.fromEntries(Object.entries(headers).map(([name, value]) => [name, String(value)])),
    body: body.body ?? { detail: 'Failed on request of /dev/fail' },
    delayMs: Number(body.delayMs ?? 0),
    dropAfter: typeof body.drop === 'number' ? body.drop : body.drop ? 0 : null,
  };
}

/**
 * Lets one fault fit both API roots: `/api/status` and `/app-api/status` both become `/status`.
 */
const pathOf = (c: ApiContext) => c.req.path.replace(/^\/(api|app-api)(?=\/)/, '');

/**
 * The returned marker keeps the Node adapter from writing an answer to the destroyed socket.
 */
function cut(c: ApiContext) {
  c.env.incoming.socket.destroy();
  return RESPONSE_ALREADY_SENT;
}

/**
 * With 5 bytes and pieces of 3 and 4, the first piece passes whole, 2 bytes of the second follow,
 * and the socket closes 50 ms later. An answer shorter than `bytes` ends normally.
 */
function cutAfter(c: ApiContext, bytes: number, body: ReadableStream<Uint8Array>) {
  let left = bytes;
  return body.pipeThrough(
    new TransformStream<Uint8Array, Uint8Array>({
      transform(piece, stream) {
        if (left > 0) stream.enqueue(piece.subarray(0, left));
        left -= piece.length;
        // The last bytes must leave first: browsers repeat requests that got no answer at all.
        if (left <= 0) setTimeout(() => c.env.incoming.socket.destroySoon(), 50);
      },
      // Ending the stream would make the answer look complete.
      flush: () => (left <= 0 ? new Promise(() => {}) : undefined),
    }),
  );
}

export function createFaults() {
  let faults: Fault[] = [];
  const down = new Set<PortName>();
  const open = new Set<ApiContext>();

  const cutOpen = (test: (c: ApiContext) => boolean) => {
    for (const c of open) if (test(c)) cut(c);
  };

  // Of several faults that fit, the one added first is used. It loses one of its times and leaves
  // the list at 0.
  const take = (c: ApiContext) => {
    const fault = faults.find(
      (one) => one.path.test(pathOf(c)) && (!one.method || one.method === c.req.method),
    );
    if (fault) fault.times -= 1;
    faults = faults.filter((one) => one.times > 0);
    return fault;
  };

  return {
    /** Open streams of the path break, so that the reconnect meets the fault. */
    add(body: Fields) {
      const fault = readFault(body);
      faults.push(fault);
      // A fault for POST alone, say, leaves the running GET answers be.
      if (!fault.method || fault.method === 'GET') {
        cutOpen((c) => c.req.method === 'GET' && fault.path.test(pathOf(c)));
      }
    },
    setUp(port: PortName, up: boolean) {
      if (up) down.delete(port);
      else down.add(port);
      if (!up) cutOpen((c) => c.env.port === port);
    },
    clear() {
      faults = [];
      down.clear();
    },

    /** The `/dev` switches keep working, so that the port can be brought back. */
    refuseWhenDown: (async (c, next) => {
      if (c.req.path.startsWith('/dev/')) return next();
      if (down.has(c.env.port)) return cut(c);
      open.add(c);
      c.env.outgoing?.once('close', () => open.delete(c));
      await next();
    }) satisfies MiddlewareHandler<ApiEnv>,

    failWhenAsked: (async (c, next) => {
      // A preflight must not use up the fault meant for the call after it.
      const fault = c.req.method === 'OPTIONS' ? undefined : take(c);
      if (!fault) return next();
      if (fault.delayMs) await new Promise((resolve) => setTimeout(resolve, fault.delayMs));
      if (fault.dropAfter === 0) return cut(c);
      // A status answers without running the route, so a byte count in `drop` has no effect beside
      // it. Without a status the route runs and its effects stand, even if its answer is cut.
      if (fault.status) return c.json(fault.body, fault.status, fault.headers);
      await next();
      for (const [name, value] of Object.entries(fault.headers)) c.res.headers.set(name, value);
      if (fault.dropAfter !== null && c.res.body) {
        // The body of a response can't be swapped, so a new response takes over the status and
        // headers.
        c.res = new Response(cutAfter(c, fault.dropAfter, c.res.body), c.res);
      }
    }) satisfies MiddlewareHandler<ApiEnv>,
  };
}
