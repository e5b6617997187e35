import { unsentBytes } from '@/platform/network/unsentBytes';
import { openCallSound } from '@/platform/sound/callSound';
import type { CallSound, CallSoundOptions } from '@/platform/sound/callSoundTypes';
import { createLevelMeter, pcmDb } from '@/voice/capture/levelMeter';
import { readCallMessage, type VoiceCallCommand, type VoiceCallMessage } from './callMessages';
import { CHIME_MS, chime } from './chime';
import { createSpeechPlayer } from './speechPlayer';

const CHECK_MS = 100;
const NORMAL_CLOSE = 1000;
const CONFIRMATION_WAIT_MS = 2000;
/** Two seconds of speech. With more unsent bytes, pictures are dropped in favour of the voice. */
const SLOW_BACKLOG_BYTES = 64_000;
/**
 * Fifteen seconds of speech. With more unsent bytes, the connection counts as broken, which the system may
 * not notice for minutes.
 */
const BROKEN_BACKLOG_BYTES = 480_000;

export type CallConnectionEvents = {
  onMessage(message: VoiceCallMessage): void;
  /** Called every 100 ms. `isPlaying`: the level is that of the assistant's voice. */
  onLevel(level: number, isPlaying: boolean): void;
  onHold(isHeld: boolean): void;
  onClose(why: 'user' | 'server' | 'broken'): void;
};

function openSocket(address: string, sound: CallSound): WebSocket {
  try {
    const socket = new WebSocket(address);
    socket.binaryType = 'arraybuffer';
    return socket;
  } catch (error) {
    sound.close();
    throw error;
  }
}

/** Joins the server's socket with the device's microphone and speaker. */
export async function openCallConnection(
  address: string,
  options: CallSoundOptions,
  events: CallConnectionEvents,
) {
  const meter = createLevelMeter();
  let isSoundOpen = false;
  /** Set if the microphone or speaker is lost while they are still being opened. */
  let earlyEndReason: 'user' | 'broken' | null = null;
  let isClosed = false;
  let isReady = false;
  let isMuted = false;
  let isHeld = false;
  /** Sound of an interrupted answer may still arrive. While this is true, the sound isn't played. */
  let isInterrupted = false;
  let userLevel = 0;
  /** Null while the assistant is silent. */
  let assistantLevel: number | null = null;

  const sound = await openCallSound(options, {
    onHeard(pcm, hearsItself) {
      userLevel = isMuted || isHeld ? 0 : meter(pcmDb(pcm));
      const isEcho = hearsItself && assistantLevel !== null;
      if (isReady && !isMuted && !isHeld && !isEcho && socket.readyState === WebSocket.OPEN) {
        socket.send(pcm.slice());
      }
    },
    onHold(held) {
      isHeld = held;
      if (!isClosed) events.onHold(held);
    },
    onEnd(isBroken) {
      const why = isBroken ? 'broken' : 'user';
      if (isSoundOpen) end(why);
      else earlyEndReason = why;
    },
  });
  isSoundOpen = true;
  const speech = createSpeechPlayer(sound);
  const socket = openSocket(address, sound);

  const checkTimer = setInterval(() => {
    assistantLevel = speech.level();
    events.onLevel(assistantLevel ?? userLevel, assistantLevel !== null);
    if (unsentBytes(socket) > BROKEN_BACKLOG_BYTES) end('broken');
  }, CHECK_MS);

  function stopSound() {
    isClosed = true;
    clearInterval(checkTimer);
    sound.close();
  }
  function close() {
    if (isClosed) return;
    stopSound();
    socket.close(NORMAL_CLOSE);
  }
  /**
   * Stops the sound at once, but waits up to two seconds for the server to confirm the last typed texts. Null
   * if the connection is already closed.
   */
  function closeAfter(isLast: (message: VoiceCallMessage) => boolean): Promise<void> | null {
    if (isClosed) return null;
    stopSound();
    return new Promise((resolve) => {
      const closeSocket = () => {
        clearTimeout(timer);
        socket.close(NORMAL_CLOSE);
        resolve();
      };
      const timer = setTimeout(closeSocket, CONFIRMATION_WAIT_MS);
      socket.onclose = closeSocket;
      socket.onerror = closeSocket;
      socket.onmessage = ({ data }) => {
        const message = readCallMessage(data);
        if (message && isLast(message)) closeSocket();
      };
    });
  }
  function end(why: 'user' | 'server' | 'broken') {
    if (isClosed) return;
    close();
    events.onClose(why);
  }

  socket.onclose = ({ code }) => end(code === NORMAL_CLOSE ? 'server' : 'broken');
  socket.onerror = () => end('broken');
  socket.onmessage = ({ data }) => {
    if (isClosed) return;
    if (typeof data !== 'string') {
      if (!isInterrupted) speech.play(new Uint8Array(data));
      return;
    }
    const message = readCallMessage(data);
    if (!message) return;
    if (message.type === 'ready') {
      sound.play(chime());
      // Sound is only sent after the chime, which the server would take for speech.
      setTimeout(() => {
        isReady = true;
      }, CHIME_MS);
    }
    if (message.type === 'interrupted') speech.stop();
    if (message.type === 'interrupted' || message.type === 'assistant_start') isInterrupted = false;
    events.onMessage(message);
  };

  if (earlyEndReason) end(earlyEndReason);

  function send(command: VoiceCallCommand): boolean {
    if (isClosed || socket.readyState !== WebSocket.OPEN) return false;
    if (command.type === 'frame' && unsentBytes(socket) > SLOW_BACKLOG_BYTES) return false;
    socket.send(JSON.stringify(command));
    return true;
  }

  return {
    /** Whether the call can continue in the background. */
    background: sound.background,
    send,
    setMuted(muted: boolean) {
      isMuted = muted;
    },
    interrupt() {
      speech.stop();
      isInterrupted = send({ type: 'interrupt' });
    },
    shareScreen: sound.shareScreen,
    stopSharing: sound.stopSharing,
    close,
    closeAfter,
  };
}

export type CallConnection = Awaited<ReturnType<typeof openCallConnection>>;
