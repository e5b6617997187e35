/*
 * Closes the WebSockets of a port that is taken down, and those that connect to it until it is up
 * again.
 */
import type { IncomingMessage } from 'node:http';

type Socket = { terminate(): void };
type SocketServer = {
  readonly clients: Iterable<Socket>;
  on(event: 'connection', listener: (socket: Socket, request: IncomingMessage) => void): void;
};

/** Remembers each socket's port: routes can't see it once the socket is open. */
export function createPortSockets(wss: SocketServer) {
  const ports = new WeakMap<Socket, number | undefined>();
  const down = new Set<number>();

  wss.on('connection', (socket, { socket: line }) => {
    ports.set(socket, line.localPort);
    // The server has accepted the socket by now, so refusing it means ending it at once.
    if (line.localPort !== undefined && down.has(line.localPort)) socket.terminate();
  });

  return {
    setUp(port: number, up: boolean) {
      if (up) down.delete(port);
      else down.add(port);
      for (const socket of wss.clients) if (!up && ports.get(socket) === port) socket.terminate();
    },
  };
}
