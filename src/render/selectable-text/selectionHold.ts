import { createContext, useEffect, useReducer, useRef, useState } from 'react';

const LONG_PRESS_MS = 350;
const MAX_MOVE = 10;

type TextTouch = { pageX: number; pageY: number; timestamp: number };

/** Touch handlers of a text. While the user selects in it, the message must not change. */
export type SelectionHold = {
  onTouchStart: (touch: TextTouch) => void;
  onTouchMove: (touch: TextTouch) => void;
  onTouchEnd: (touch: TextTouch) => void;
  /** The selection is finished: the user has chosen an item of its menu. */
  onDone: () => void;
};

export const SelectionHoldContext = createContext<SelectionHold | null>(null);

const activeReleases = new Set<() => void>();

/** Lets all messages change again, because scrolling and typing end a selection. */
export function releaseSelectionHolds() {
  for (const release of [...activeReleases]) release();
}

type Phase = 'idle' | 'press' | 'select';

/**
 * Freezes a value from the start of a touch. After a long press it stays frozen until the selection is
 * finished.
 */
class Hold<T> implements SelectionHold {
  frozen: { value: T } | null = null;
  current: T;
  private phase: Phase = 'idle';
  private origin: TextTouch = { pageX: 0, pageY: 0, timestamp: 0 };
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    value: T,
    private readonly onChange: () => void,
  ) {
    this.current = value;
  }

  onTouchStart = (touch: TextTouch) => {
    if (this.phase === 'select') return;
    clearTimeout(this.timer);
    this.phase = 'press';
    this.origin = touch;
    this.frozen ??= { value: this.current };
    activeReleases.add(this.release);
    this.timer = setTimeout(this.select, LONG_PRESS_MS);
    this.onChange();
  };

  onTouchMove = ({ pageX, pageY }: TextTouch) => {
    if (this.phase !== 'press') return;
    if ((pageX - this.origin.pageX) ** 2 + (pageY - this.origin.pageY) ** 2 > MAX_MOVE ** 2) this.release();
  };

  onTouchEnd = ({ timestamp }: TextTouch) => {
    if (this.phase !== 'press') return;
    if (timestamp - this.origin.timestamp >= LONG_PRESS_MS) this.select();
    else this.release();
  };

  onDone = () => {
    if (this.phase === 'select') this.release();
  };

  release = () => {
    clearTimeout(this.timer);
    activeReleases.delete(this.release);
    this.phase = 'idle';
    if (!this.frozen) return;
    this.frozen = null;
    this.onChange();
  };

  private select = () => {
    clearTimeout(this.timer);
    this.phase = 'select';
  };
}

/**
 * While the user selects text in a growing message, its value is frozen. A new `clearToken` ends that. `hold`
 * is null when no touch handlers are needed.
 */
export function useSelectionHold<T>(
  value: T,
  live: boolean,
  clearToken = 0,
): { value: T; hold: SelectionHold | null } {
  const [, render] = useReducer((count: number) => count + 1, 0);
  const [hold] = useState(() => new Hold(value, render));
  const lastToken = useRef(clearToken);
  hold.current = value;

  useEffect(() => {
    if (lastToken.current !== clearToken) hold.release();
    lastToken.current = clearToken;
  }, [clearToken, hold]);
  useEffect(() => hold.release, [hold]);

  return { value: hold.frozen ? hold.frozen.value : value, hold: live || hold.frozen ? hold : null };
}
