/*
 * Tests when `end` stops waiting for text and when the result counts as incomplete. `MockSocket`
 * replaces the global `WebSocket` and stores its latest instance in `socketMock`, through which a
 * test plays the server after calling `open`.
 */
import { openSpeechSocket } from './speechSocket';

class MockSocket {
  static readonly CONNECTING = 0;
  static readonly OPEN = 1;
  readyState = MockSocket.OPEN;
  /**
   * Bytes that haven't left the device yet. Above 0, a final text can't cover all the sound.
   */
  bufferedAmount = 0;
  onmessage = (_: { data: string }) => {};
  onclose = (_: { code: number }) => {};
  constructor() {
    socketMock = this;
  }
  send() {}
  close() {}
  receive(text: string, isFinal = false) {
    this.onmessage({ data: JSON.stringify({ type: 'transcript', text, is_final: isFinal }) });
  }
  break() {
    // 3 is the closed state of a WebSocket, and 1006 the code for a connection lost without a
    // closing handshake.
    this.readyState = 3;
    this.onclose({ code: 1006 });
  }
}
let socketMock: MockSocket;
Reflect.set(globalThis, 'WebSocket', MockSocket);

const open = () => openSpeechSocket('ws://speech', { onOpen() {}, onText() {} });

test('waits for words spoken after a final text', async () => {
  const socket = open();
  socketMock.receive('One', true);
  // A partial text after the final one clears `isFinal`, so `end` has to wait.
  socketMock.receive('two');
  const ended = socket.end();
  socketMock.receive('One two three', true);
  expect(await ended).toBe('One two three');
  expect(socket.mayBeIncomplete()).toBe(false);
});

test('waits after a final text if more sound was sent', async () => {
  const socket = open();
  socketMock.receive('One', true);
  socket.send(new Uint8Array(2), { isSilent: false });
  const ended = socket.end();
  socketMock.receive('One two', true);
  expect(await ended).toBe('One two');
});

test('on a slow line, waits for the text of sound that was still on its way', async () => {
  const socket = open();
  socket.send(new Uint8Array(2), { isSilent: false });
  socketMock.bufferedAmount = 2;
  const ended = socket.end();
  // Two bytes are still unsent, so this final text doesn't resolve `end`.
  socketMock.receive('One', true);
  socketMock.bufferedAmount = 0;
  socketMock.receive('One two', true);
  expect(await ended).toBe('One two');
});

// Silence leaves the final text complete, so 2000 ms are enough and the result is trusted. Words
// may still bring an answer: the limit is 5000 ms, and the text then counts as possibly
// incomplete.
test.each([
  ['silence', true, 2000],
  ['words', false, 5000],
])('if %s followed the last final text, waits as long as an answer may take', async (_, isSilent, waitMs) => {
  jest.useFakeTimers();
  const socket = open();
  socketMock.receive('One', true);
  socket.send(new Uint8Array(2), { isSilent });
  let text = '';
  void socket.end().then((found) => (text = found));
  await jest.advanceTimersByTimeAsync(waitMs - 1);
  expect(text).toBe('');
  await jest.advanceTimersByTimeAsync(1);
  jest.useRealTimers();
  expect(text).toBe('One');
  expect(socket.mayBeIncomplete()).toBe(!isSilent);
});

test('a broken connection gives the text so far, which may be incomplete', async () => {
  const socket = open();
  socketMock.receive('One', true);
  socketMock.receive('two');
  socketMock.break();
  // Sound sent after the break is lost, which marks the text as incomplete even if it was silent.
  socket.send(new Uint8Array(2), { isSilent: true });
  expect(await socket.end()).toBe('One two');
  expect(socket.mayBeIncomplete()).toBe(true);
});
