import { apiRoot } from '@/api/origins/apiOrigins';
import { session } from '@/api/session/session';
import { isRecord } from '@/lib/isRecord';
import { parseJson } from '@/lib/parseJson';
import { unsentBytes } from '@/platform/network/unsentBytes';
import { wakeInBackground } from '@/platform/system/wakeInBackground';

const MAX_FRAME_BYTES = 25_000;
const FINAL_TEXT_TIMEOUT_MS = 5000;
/** If nobody has spoken since the last final text. */
const SILENCE_TIMEOUT_MS = 2000;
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
  send(pcm: Uint8Array, sound: { isSilent: boolean }): void;
  /**
   * Sends how long the recording took to start, once per recording. `queueIfConnecting`: also if the socket
   * isn't open yet.
   */
  sendReport(message: string, options?: { queueIfConnecting: boolean }): void;
  /** The text that the server won't change any more. */
  final(): string;
  /** Resolves to the complete text, or after some seconds to the text so far. */
  end(options?: { closeOnTimeout: boolean }): Promise<string>;
  close(): void;
  /** True if the text may be incomplete, so that the recording should be transcribed instead. */
  mayBeIncomplete(): boolean;
};

/** Sends a recording to the speech service while the user speaks, and receives the text. */
export function openSpeechSocket(
  address: string,
  { onOpen, onText }: { onOpen: () => void; onText: (text: string) => void },
): SpeechSocket {
  const socket = new WebSocket(address);
  socket.binaryType = 'arraybuffer';
  let unsentMessages: (string | Uint8Array<ArrayBuffer>)[] = [];
  let finalText = '';
  let partialText = '';
  /** True if the text counts as complete: no sound was sent since the last final text, or nothing more came. */
  let isFinal = false;
  let spokeSinceFinal = false;
  let failed = false;
  /** True if a piece of the recording was never sent. */
  let isSoundMissing = false;
  let timedOut = false;
  let closeCode = -1;
  let isReportSent = false;
  let resolveEnd: ((text: string) => void) | null = null;

  const textSoFar = () => [finalText, partialText].filter(Boolean).join(' ');
  const finish = () => {
    resolveEnd?.(textSoFar());
    resolveEnd = null;
  };
  const sendOrQueue = (message: string | Uint8Array<ArrayBuffer>) => {
    if (socket.readyState === WebSocket.OPEN) socket.send(message);
    else if (socket.readyState === WebSocket.CONNECTING) unsentMessages.push(message);
    else isSoundMissing ||= typeof message !== 'string';
  };

  socket.onopen = () => {
    const queued = unsentMessages;
    unsentMessages = [];
    for (const message of queued) socket.send(message);
    onOpen();
  };
  socket.onerror = () => {
    failed = true;
  };
  socket.onclose = ({ code }) => {
    closeCode = code || CLOSED_WITHOUT_CODE;
    isSoundMissing ||= unsentMessages.some((message) => typeof message !== 'string');
    finish();
  };
  socket.onmessage = ({ data }) => {
    const message = typeof data === 'string' && parseJson(data);
    if (!isRecord(message)) return;
    if (message.type === 'error') failed = true;
    if (message.type !== 'transcript') return;
    const text = typeof message.text === 'string' ? message.text.trim() : '';
    if (message.is_final === true) {
      // An empty final text doesn't replace the words received so far.
      if (text) [finalText, partialText] = [text, ''];
      // On a slow line, the server hasn't heard the latest words yet.
      isFinal = unsentBytes(socket) === 0;
      if (isFinal) spokeSinceFinal = false;
    } else if (text) {
      partialText = text;
      isFinal = false;
    } else return;
    onText(textSoFar());
    if (isFinal) finish();
  };

  return {
    send(pcm, { isSilent }) {
      isFinal = false;
      spokeSinceFinal ||= !isSilent;
      // `slice` copies: the piece may be a view on a larger buffer, which would be sent as a whole.
      for (let at = 0; at < pcm.length; at += MAX_FRAME_BYTES)
        sendOrQueue(pcm.slice(at, at + MAX_FRAME_BYTES));
    },
    sendReport(message, { queueIfConnecting } = { queueIfConnecting: false }) {
      if (isReportSent || (!queueIfConnecting && socket.readyState !== WebSocket.OPEN)) return;
      isReportSent = true;
      sendOrQueue(message);
    },
    final: () => finalText,
    end({ closeOnTimeout } = { closeOnTimeout: true }) {
      const isOpen = socket.readyState === WebSocket.OPEN || socket.readyState === WebSocket.CONNECTING;
      if (isFinal || !isOpen) return Promise.resolve(textSoFar());
      const isComplete = () => finalText !== '' && partialText === '' && !spokeSinceFinal;
      const limitMs = isComplete() ? SILENCE_TIMEOUT_MS : FINAL_TEXT_TIMEOUT_MS;
      return new Promise<string>((resolve) => {
        const giveUp = () => {
          if (!resolveEnd) return;
          isFinal = isComplete();
          timedOut = closeOnTimeout;
          finish();
          if (closeOnTimeout) socket.close();
        };
        const limit = setTimeout(giveUp, limitMs);
        wakeInBackground(limitMs, giveUp);
        resolveEnd = (text) => {
          clearTimeout(limit);
          resolve(text);
        };
        sendOrQueue('{"type":"end"}');
      });
    },
    close() {
      unsentMessages = [];
      socket.close();
    },
    mayBeIncomplete: () => isSoundMissing || (!isFinal && (failed || timedOut || closeCode !== NORMAL_CLOSE)),
  };
}
