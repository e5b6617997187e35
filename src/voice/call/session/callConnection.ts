import { unsentBytes } from '@/platform/network/unsentBytes';
import { openCallSound } from '@/platform/sound/callSound';
import type { CallSound, CallSoundOptions } from '@/platform/sound/callSoundTypes';
import { createLevelMeter, pcmDb } from '@/voice/capture/levelMeter';
import { readCallMessage, type VoiceCallCommand, type VoiceCallMessage } from './callMessages';
import { CHIME_MS, chime } from './chime';
import { createSpeechPlayer } from './speechPlayer';

const LOOK_EVERY_MS = 100;
const NORMAL_CLOSE = 1000;
const LAST_WORDS_MS = 2000;
/** Two seconds of speech. With more unsent bytes, pictures are dropped in favour of the voice. */
const SLOW_BYTES = 64_000;
/**
 * Fifteen seconds of speech. With more unsent bytes, the connection counts as broken, which the system may
 * not notice for minutes.
 */
const DEAD_BYTES = 480_000;

export type CallConnectionEvents = {
  onMessage(message: VoiceCallMessage): void;
  /** Called every 100 ms. `isPlaying`: the level is that of the assistant's voice. */
  onLevel(level: number, isPlaying: boolean): void;
  onHold(isHeld: boolean): void;
  onClose(why: 'user' | 'server' | 'broken'): void;
};

function dial(address: string, sound: CallSound): WebSocket {
  try {
    const socket = new WebSocket(address);
    socket.binaryType = 'arraybuffer';
    return socket;
  } catch (error) {
    sound.close();
    throw error;
  }
}

export async function openCallConnection(
  address: string,
  options: CallSoundOptions,
  events: CallConnectionEvents,
) {
  const meter = createLevelMeter();
  let isOpen = false;
  let endedEarly: 'user' | 'broken' | null = null;
  let isClosed = false;
  let isReady = false;
  let isMuted = false;
  let isHeld = false;
  /** Sound of an interrupted answer may still arrive. While this is true, the sound isn't played. */
  let isInterrupted = false;
  let heardLevel = 0;
  let spokenLevel: number | null = null;

  const sound = await openCallSound(options, {
    onHeard(pcm, hearsItself) {
      heardLevel = isMuted || isHeld ? 0 : meter(pcmDb(pcm));
      const isOwnVoice = hearsItself && spokenLevel !== null;
      if (isReady && !isMuted && !isHeld && !isOwnVoice && socket.readyState === WebSocket.OPEN) {
        socket.send(pcm.slice());
      }
    },
    onHold(held) {
      isHeld = held;
      if (!isClosed) events.onHold(held);
    },
    onEnd(isBroken) {
      const why = isBroken ? 'broken' : 'user';
      if (isOpen) end(why);
      else endedEarly = why;
    },
  });
  isOpen = true;
  const speech = createSpeechPlayer(sound);
  const socket = dial(address, sound);

  const watch = setInterval(() => {
    spokenLevel = speech.level();
    events.onLevel(spokenLevel ?? heardLevel, spokenLevel !== null);
    if (unsentBytes(socket) > DEAD_BYTES) end('broken');
  }, LOOK_EVERY_MS);

  function hush() {
    isClosed = true;
    clearInterval(watch);
    sound.close();
  }
  function close() {
    if (isClosed) return;
    hush();
    socket.close(NORMAL_CLOSE);
  }
  /**
   * Stops the sound at once, but waits up to two seconds for the server to confirm the last typed texts. Null
   * if the connection is already closed.
   */
  function closeAfter(isLast: (message: VoiceCallMessage) => boolean): Promise<void> | null {
    if (isClosed) return null;
    hush();
    return new Promise((resolve) => {
      const leave = () => {
        clearTimeout(timer);
        socket.close(NORMAL_CLOSE);
        resolve();
      };
      const timer = setTimeout(leave, LAST_WORDS_MS);
      socket.onclose = leave;
      socket.onerror = leave;
      socket.onmessage = ({ data }) => {
        const message = readCallMessage(data);
        if (message && isLast(message)) leave();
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
    if (message.type === 'interrupted') speech.hush();
    if (message.type === 'interrupted' || message.type === 'assistant_start') isInterrupted = false;
    events.onMessage(message);
  };

  if (endedEarly) end(endedEarly);

  function say(command: VoiceCallCommand): boolean {
    if (isClosed || socket.readyState !== WebSocket.OPEN) return false;
    if (command.type === 'frame' && unsentBytes(socket) > SLOW_BYTES) return false;
    socket.send(JSON.stringify(command));
    return true;
  }

  return {
    background: sound.background,
    say,
    setMuted(muted: boolean) {
      isMuted = muted;
    },
    interrupt() {
      speech.hush();
      isInterrupted = say({ type: 'interrupt' });
    },
    shareScreen: sound.shareScreen,
    stopSharing: sound.stopSharing,
    close,
    closeAfter,
  };
}

export type CallConnection = Awaited<ReturnType<typeof openCallConnection>>;
