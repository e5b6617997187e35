import { createServer, type RequestListener, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';

const hasCode = (error: unknown, ...codes: string[]) =>
  error instanceof Error && 'code' in error && codes.includes(String(error.code));

function open(listener: RequestListener, port: number, host: string): Promise<Server> {
  return new Promise((resolve, reject) => {
    // No request timeout, since large uploads take long. A long keep-alive, since a busy client may use a
    // connection just when the server closes it.
    const server = createServer({ requestTimeout: 0, keepAliveTimeout: 300_000 }, listener);
    server.once('error', reject);
    server.listen(port, host, () => resolve(server));
  });
}

/** Listens only on this machine, for IPv4 and IPv6. Port 0 takes one that is free for both. */
export async function listen(listener: RequestListener, port: number) {
  for (let attempt = 1; ; attempt += 1) {
    const first = await open(listener, port, '127.0.0.1').catch((error: unknown) => {
      throw hasCode(error, 'EADDRINUSE')
        ? new Error(`Port ${port} is taken. Stop what uses it, or choose others with DURIV_PORTS=4820,4821.`)
        : error;
    });
    const { port: found } = first.address() as AddressInfo;
    try {
      return { port: found, servers: [first, await open(listener, found, '::1')] };
    } catch (error) {
      if (hasCode(error, 'EADDRNOTAVAIL', 'EAFNOSUPPORT')) return { port: found, servers: [first] };
      first.close();
      if (port !== 0 || attempt === 10) {
        throw new Error(
          `Port ${found} is taken. Stop what uses it, or choose others with DURIV_PORTS=4820,4821.`,
        );
      }
    }
  }
}

export function closeServer(server: Server): Promise<void> {
  return new Promise((resolve) => {
    server.close(() => resolve());
    server.closeAllConnections();
  });
}
