/** A WebSocket whose server is the test. */
export class FakeSocket {
  static readonly OPEN = 1;
  readyState = FakeSocket.OPEN;
  heard: string[] = [];
  onmessage: ((event: { data: unknown }) => void) | null = null;
  onclose: (() => void) | null = null;
  onerror: (() => void) | null = null;

  constructor(readonly address: string) {
    sockets.push(this);
  }
  send(word: string) {
    this.heard.push(word);
  }
  close() {
    this.readyState = 3;
  }
  say(message: unknown) {
    this.onmessage?.({ data: typeof message === 'string' ? message : JSON.stringify(message) });
  }
}

/** Sockets opened by the app, the newest last. Empty it before each test. */
export const sockets: FakeSocket[] = [];
export const newestSocket = () => sockets.at(-1) ?? fail('No socket was opened');

Reflect.set(globalThis, 'WebSocket', FakeSocket);
