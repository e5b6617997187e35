import { useCallback, useEffect, useRef, useState } from 'react';
import { appState } from '@/platform/system/appState';
import type { PulseCard } from './todayPulse';

const UNDO_MS = 1400;

type Pending = { card: PulseCard; timer: ReturnType<typeof setTimeout> };

/** A tick is sent after the time for undoing, or when the user leaves. */
export function useTodoTicks(close: (card: PulseCard, status: 'done') => Promise<unknown>) {
  const pending = useRef(new Map<string, Pending>());
  const [ticked, setTicked] = useState<ReadonlySet<string>>(new Set());

  const mark = useCallback((id: string, on: boolean) => {
    setTicked((before) => new Set(on ? [...before, id] : [...before].filter((one) => one !== id)));
  }, []);

  const send = useCallback(
    async ({ card, timer }: Pending) => {
      clearTimeout(timer);
      pending.current.delete(card.id);
      await close(card, 'done');
      // Unmarked only after the card is gone, or the card would briefly show without its tick.
      mark(card.id, false);
    },
    [close, mark],
  );

  const toggle = useCallback(
    (card: PulseCard) => {
      const known = pending.current.get(card.id);
      if (known) {
        clearTimeout(known.timer);
        pending.current.delete(card.id);
      } else {
        const tick: Pending = { card, timer: setTimeout(() => void send(tick), UNDO_MS) };
        pending.current.set(card.id, tick);
      }
      mark(card.id, !known);
    },
    [send, mark],
  );

  useEffect(() => {
    const sendAll = () => {
      for (const tick of [...pending.current.values()]) void send(tick);
    };
    const stop = appState.subscribe((phase) => phase === 'background' && sendAll());
    return () => {
      stop();
      sendAll();
    };
  }, [send]);

  return { ticked, toggle };
}
