import { apiRoot } from '@/api/origins/apiOrigins';
import { session } from '@/api/session/session';
import { isRecord } from '@/lib/isRecord';
import { parseJson } from '@/lib/parseJson';
import { wakeInBackground } from '@/platform/system/wakeInBackground';

const MOST_FRAME_BYTES = 25_000;
const FINAL_WITHIN_MS = 5000;
/** For words after a final text, of which nothing was heard yet. */
const LAST_WORDS_WITHIN_MS = 2000;
const NORMAL_CLOSE = 1000;
const CLOSED_WITHOUT_CODE = 1005;

export const wsUrl = (language: string, takeId: string): string => {
  const query = new URLSearchParams({
    token: session.getAccessToken() ?? '',
    language,
    take_id: takeId,
    encoding: 'linear16',
    sample_rate: '16000',
  });
  return `${apiRoot().replace(/^http/, 'ws')}/audio/stream?${query}`;
};

type SpeechSocket = {
  send(pcm: Uint8Array): void;
  /** The report is sent once per recording. `anyway`: even if the socket isn't open yet. */
  sendReport(message: string, anyway?: boolean): void;
  final(): string;
  /** Resolves to the complete text, or after some seconds to the text so far. */
  end(options?: { thenClose: boolean }): Promise<string>;
  close(): void;
  /** True if the text may be incomplete, so that the recording should be transcribed instead. */
  mayLackWords(): boolean;
};

export function openSpeechSocket(
  address: string,
  { onOpen, onText }: { onOpen: () => void; onText: (text: string) => void },
): SpeechSocket {
  const socket = new WebSocket(address);
  socket.binaryType = 'arraybuffer';
  let waiting: (string | Uint8Array<ArrayBuffer>)[] = [];
  let final = '';
  let partial = '';
  /** True if no sound was sent since the last final text. */
  let isFinal = false;
  let failed = false;
  /** True if a piece of the recording was never sent. */
  let isSoundMissing = false;
  let timedOut = false;
  let closeCode = -1;
  let reported = false;
  let settle: ((text: string) => void) | null = null;

  const heard = () => [final, partial].filter(Boolean).join(' ');
  const done = () => {
    settle?.(heard());
    settle = null;
  };
  const say = (message: string | Uint8Array<ArrayBuffer>) => {
    if (socket.readyState === WebSocket.OPEN) socket.send(message);
    else if (socket.readyState === WebSocket.CONNECTING) waiting.push(message);
    else isSoundMissing ||= typeof message !== 'string';
  };

  socket.onopen = () => {
    const held = waiting;
    waiting = [];
    for (const message of held) socket.send(message);
    onOpen();
  };
  socket.onerror = () => {
    failed = true;
  };
  socket.onclose = ({ code }) => {
    closeCode = code || CLOSED_WITHOUT_CODE;
    isSoundMissing ||= waiting.some((message) => typeof message !== 'string');
    done();
  };
  socket.onmessage = ({ data }) => {
    const message = typeof data === 'string' && parseJson(data);
    if (!isRecord(message)) return;
    if (message.type === 'error') failed = true;
    if (message.type !== 'transcript') return;
    const text = typeof message.text === 'string' ? message.text.trim() : '';
    if (message.is_final === true) {
      // An empty final text doesn't replace the words received so far.
      if (text) [final, partial] = [text, ''];
      isFinal = true;
    } else if (text) {
      partial = text;
      isFinal = false;
    } else return;
    onText(heard());
    if (isFinal) done();
  };

  return {
    send(pcm) {
      isFinal = false;
      // `slice` copies: the piece may be a view on a larger buffer, which would be sent as a whole.
      for (let at = 0; at < pcm.length; at += MOST_FRAME_BYTES) say(pcm.slice(at, at + MOST_FRAME_BYTES));
    },
    sendReport(message, anyway = false) {
      if (reported || (!anyway && socket.readyState !== WebSocket.OPEN)) return;
      reported = true;
      say(message);
    },
    final: () => final,
    end({ thenClose } = { thenClose: true }) {
      const isOpen = socket.readyState === WebSocket.OPEN || socket.readyState === WebSocket.CONNECTING;
      if (isFinal || !isOpen) return Promise.resolve(heard());
      const isAllUnderstood = () => final !== '' && partial === '';
      const limitMs = isAllUnderstood() ? LAST_WORDS_WITHIN_MS : FINAL_WITHIN_MS;
      return new Promise<string>((resolve) => {
        const giveUp = () => {
          if (!settle) return;
          isFinal = isAllUnderstood();
          timedOut = thenClose;
          done();
          if (thenClose) socket.close();
        };
        const limit = setTimeout(giveUp, limitMs);
        wakeInBackground(limitMs, giveUp);
        settle = (text) => {
          clearTimeout(limit);
          resolve(text);
        };
        say('{"type":"end"}');
      });
    },
    close() {
      waiting = [];
      socket.close();
    },
    mayLackWords: () => isSoundMissing || (!isFinal && (failed || timedOut || closeCode !== NORMAL_CLOSE)),
  };
}
