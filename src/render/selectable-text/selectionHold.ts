import { createContext, useEffect, useReducer, useRef, useState } from 'react';

const LONG_PRESS_MS = 350;
const SLACK = 10;

type TextTouch = { pageX: number; pageY: number; timestamp: number };

export type SelectionHold = {
  onTouchStart: (touch: TextTouch) => void;
  onTouchMove: (touch: TextTouch) => void;
  onTouchEnd: (touch: TextTouch) => void;
  onDone: () => void;
};

export const SelectionHoldContext = createContext<SelectionHold | null>(null);

const releases = new Set<() => void>();

export function releaseSelectionHolds() {
  for (const release of [...releases]) release();
}

type Phase = 'idle' | 'press' | 'select';

/**
 * Freezes a value from the start of a touch. After a long press it stays frozen until the selection is
 * finished.
 */
class Hold<T> implements SelectionHold {
  held: { value: T } | null = null;
  current: T;
  private phase: Phase = 'idle';
  private origin: TextTouch = { pageX: 0, pageY: 0, timestamp: 0 };
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    value: T,
    private readonly changed: () => void,
  ) {
    this.current = value;
  }

  onTouchStart = (touch: TextTouch) => {
    if (this.phase === 'select') return;
    clearTimeout(this.timer);
    this.phase = 'press';
    this.origin = touch;
    this.held ??= { value: this.current };
    releases.add(this.release);
    this.timer = setTimeout(this.select, LONG_PRESS_MS);
    this.changed();
  };

  onTouchMove = ({ pageX, pageY }: TextTouch) => {
    if (this.phase !== 'press') return;
    if ((pageX - this.origin.pageX) ** 2 + (pageY - this.origin.pageY) ** 2 > SLACK ** 2) this.release();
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
    releases.delete(this.release);
    this.phase = 'idle';
    if (!this.held) return;
    this.held = null;
    this.changed();
  };

  private select = () => {
    clearTimeout(this.timer);
    this.phase = 'select';
  };
}

/**
 * While the user selects text in a growing message, its value is frozen. `hold` is null when no touch
 * handlers are needed.
 */
export function useSelectionHold<T>(
  value: T,
  live: boolean,
  clearToken = 0,
): { value: T; hold: SelectionHold | null } {
  const [, draw] = useReducer((count: number) => count + 1, 0);
  const [hold] = useState(() => new Hold(value, draw));
  const lastToken = useRef(clearToken);
  hold.current = value;

  useEffect(() => {
    if (lastToken.current !== clearToken) hold.release();
    lastToken.current = clearToken;
  }, [clearToken, hold]);
  useEffect(() => hold.release, [hold]);

  return { value: hold.held ? hold.held.value : value, hold: live || hold.held ? hold : null };
}
