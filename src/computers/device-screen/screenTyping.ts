import { createTimers } from '@/lib/timers';
import { createRemoteText } from '../remote-picture/remoteText';
import type { DeviceControlOp } from './controlQueue';
import { settledText } from './settledText';

const SEND_AFTER_MS = 350;
const LAST_WORD_AFTER_MS = 850;

type ScreenTypingOptions = {
  push: (op: DeviceControlOp) => void;
  clearField: () => void;
};

/** Sends what the user types in the phone's text field to the computer. */
export function createScreenTyping({ push, clearField }: ScreenTypingOptions) {
  const timers = createTimers<'send'>();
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
        push({ kind: 'key', keys: 'Backspace' });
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
