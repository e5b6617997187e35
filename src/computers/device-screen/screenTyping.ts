import { createTimers } from '@/lib/timers';
import { createRemoteText } from '../remote-picture/remoteText';
import type { DeviceControlOp } from './controlQueue';
import { settledText } from './settledText';

const SEND_AFTER_MS = 350;
const LAST_WORD_AFTER_MS = 850;
/** Presses that follow each other faster than this come from a held key: nobody taps so fast. */
const KEY_REPEAT_MS = 100;

type ScreenTypingOptions = {
  push: (op: DeviceControlOp) => void;
  clearField: () => void;
  /** Whether earlier input still waits to be sent. */
  isBehind: () => boolean;
};

/** Sends what the user types in the phone's text field to the computer. */
export function createScreenTyping({ push, clearField, isBehind }: ScreenTypingOptions) {
  const timers = createTimers<'send'>();
  let lastBackspaceAt = 0;
  const field = createRemoteText({
    send: (event) =>
      push(event.t === 'text' ? { kind: 'type', text: event.text } : { kind: 'key', keys: event.key }),
    clearField,
  });

  function flush(enter = false) {
    timers.stop('send');
    field.send(field.typed(), enter);
  }
  function reset() {
    timers.stop('send');
    field.reset();
  }
  /**
   * Sends typed text after a pause. The last Latin word waits longer, because the keyboard may still correct
   * it.
   */
  function sendSoon() {
    timers.after('send', SEND_AFTER_MS, () => {
      const settled = settledText(field.typed());
      if (settled === field.typed()) return flush();
      if (settled.startsWith(field.sent())) field.send(settled);
      timers.after('send', LAST_WORD_AFTER_MS, flush);
    });
  }

  return {
    unsent: field.unsent,
    setTyped: field.setTyped,
    flush,
    reset,
    sendSoon,
    backspace() {
      field.backspace(() => {
        flush();
        const isHeld = Date.now() - lastBackspaceAt < KEY_REPEAT_MS;
        lastBackspaceAt = Date.now();
        // A held key repeats faster than the computer answers. If its presses waited, the computer would go on
        // deleting after the key is released.
        if (!isHeld || !isBehind()) push({ kind: 'key', keys: 'Backspace' });
      });
    },
    submit(text: string) {
      field.setTyped(text);
      flush(true);
      reset();
    },
    dispose: timers.stopAll,
  };
}
