import { openSpeechSocket } from './speechSocket';

class Line {
  static readonly CONNECTING = 0;
  static readonly OPEN = 1;
  readyState = Line.OPEN;
  onmessage = (_: { data: string }) => {};
  onclose = (_: { code: number }) => {};
  constructor() {
    line = this;
  }
  send() {}
  close() {}
  say(text: string, isFinal = false) {
    this.onmessage({ data: JSON.stringify({ type: 'transcript', text, is_final: isFinal }) });
  }
  break() {
    this.readyState = 3;
    this.onclose({ code: 1006 });
  }
}
let line: Line;
Reflect.set(globalThis, 'WebSocket', Line);

const open = () => openSpeechSocket('ws://speech', { onOpen() {}, onText() {} });

test('who speaks on after a final text is waited for', async () => {
  const socket = open();
  line.say('One', true);
  line.say('two');
  const ended = socket.end();
  line.say('One two three', true);
  expect(await ended).toBe('One two three');
  expect(socket.mayBeIncomplete()).toBe(false);
});

test('what was said after a final text is waited for, also when none of it was understood yet', async () => {
  const socket = open();
  line.say('One', true);
  socket.send(new Uint8Array(2));
  const ended = socket.end();
  line.say('One two', true);
  expect(await ended).toBe('One two');
});

test('silence after a final text is waited for only briefly', async () => {
  jest.useFakeTimers();
  const socket = open();
  line.say('One', true);
  socket.send(new Uint8Array(2));
  const ended = socket.end();
  await jest.advanceTimersByTimeAsync(2000);
  jest.useRealTimers();
  expect(await ended).toBe('One');
  expect(socket.mayBeIncomplete()).toBe(false);
});

test('a line that breaks gives what it had, and says that there was more', async () => {
  const socket = open();
  line.say('One', true);
  line.say('two');
  line.break();
  socket.send(new Uint8Array(2));
  expect(await socket.end()).toBe('One two');
  expect(socket.mayBeIncomplete()).toBe(true);
});
