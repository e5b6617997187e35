/*
 * Holds back each tick for 1400 ms, during which a second press takes it back. `pendingTicks`
 * contains the ticks whose timers are running, and `ticked` the ids that are shown as marked.
 * Sending removes a tick from the first at once, but from the second only after `setStatus` has
 * finished.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { appState } from '@/platform/system/appState';
import type { PulseCard } from './todayPulse';

const UNDO_MS = 1400;

type PendingTick = { card: PulseCard; timer: ReturnType<typeof setTimeout> };

/** A tick is sent after the time for undoing, or when the user leaves. */
export function useTodoTicks(setStatus: (card: PulseCard, status: 'done') => Promise<unknown>) {
  // A ref, so that presses, timers and the cleanup see the current ticks without a render in
  // between.
  const pendingTicks = useRef(new Map<string, PendingTick>());
  const [ticked, setTicked] = useState<ReadonlySet<string>>(new Set());

  const showTick = useCallback((id: string, on: boolean) => {
    setTicked((before) => new Set(on ? [...before, id] : [...before].filter((one) => one !== id)));
  }, []);

  const send = useCallback(
    async ({ card, timer }: PendingTick) => {
      clearTimeout(timer);
      // Removed before waiting, so that `sendAll` can't send a tick again while its request is
      // running.
      pendingTicks.current.delete(card.id);
      await setStatus(card, 'done');
      // Unmarked only after the card is gone, or the card would briefly show without its tick.
      showTick(card.id, false);
    },
    [setStatus, showTick],
  );

  const toggle = useCallback(
    (card: PulseCard) => {
      const pendingTick = pendingTicks.current.get(card.id);
      if (pendingTick) {
        clearTimeout(pendingTick.timer);
        pendingTicks.current.delete(card.id);
      } else {
        const tick: PendingTick = { card, timer: setTimeout(() => void send(tick), UNDO_MS) };
        pendingTicks.current.set(card.id, tick);
      }
      showTick(card.id, !pendingTick);
    },
    [send, showTick],
  );

  useEffect(() => {
    const sendAll = () => {
      for (const tick of [...pendingTicks.current.values()]) void send(tick);
    };
    const stop = appState.subscribe((phase) => phase === 'background' && sendAll());
    return () => {
      stop();
      // Runs on unmounting, and also whenever `send` changes because the caller passed a new
      // `setStatus`.
      sendAll();
    };
  }, [send]);

  return { ticked, toggle };
}
