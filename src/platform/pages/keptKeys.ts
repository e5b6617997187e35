import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import { isRecord } from '@/lib/isRecord';
import { copyText } from '../system/clipboard';
import { hearPage } from './hearPage';

/** In a second. Fingers that press again and again take the keys with each press, but not so often. */
const MOST_TAKES = 20;
/** While somebody types, no finger presses. */
const MOST_TAKES_OF_TYPING = 3;

const SCROLLING = ['ArrowUp', 'ArrowDown', 'PageUp', 'PageDown', 'Home', 'End'];
const ANSWERS_WITHIN_MS = 500;

const isInField = ({ target }: Event) =>
  target instanceof Element && target.matches('input, textarea, select');

const selectsAll = ({ key, ctrlKey, metaKey, altKey, shiftKey }: KeyboardEvent) =>
  key.toLowerCase() === 'a' && (ctrlKey || metaKey) && !altKey && !shiftKey;

export function pageInside(frame: HTMLIFrameElement | null): Window | undefined {
  const around = frame?.contentWindow;
  // Asked for a frame that isn't there, a page of another origin throws.
  return around?.length ? around[0] : undefined;
}

type PageOfFrame = (frame: HTMLIFrameElement | null) => Window | null | undefined;

/**
 * Keys that tell nothing reach a page all the same: it can be scrolled, and what is selected in it be copied. `isAlone`:
 * nothing else is there to be read, so whoever selects all means the page.
 */
function passHarmlessKeys(
  frame: RefObject<HTMLIFrameElement | null>,
  isAlone: boolean,
  pageOf: PageOfFrame = pageInside,
): () => void {
  const tell = (pressed: string) => pageOf(frame.current)?.postMessage({ pressed }, '*');
  // They are meant for a field, or for what lies over the page.
  const isForOthers = (event: Event) => isInField(event) || Boolean(frame.current?.closest('[inert]'));
  let askedAt = Number.NEGATIVE_INFINITY;
  const pass = (event: KeyboardEvent) => {
    if (isForOthers(event)) return;
    if (SCROLLING.includes(event.key)) tell(event.key);
    if (!isAlone || !selectsAll(event)) return;
    event.preventDefault();
    getSelection()?.removeAllRanges();
    tell('select all');
  };
  const copy = (event: Event) => {
    if (isForOthers(event) || String(getSelection())) return;
    askedAt = Date.now();
    tell('copy');
  };
  const take = (data: unknown) => {
    const isAnswer = Date.now() - askedAt < ANSWERS_WITHIN_MS;
    if (!isAnswer || !isRecord(data) || typeof data.selected !== 'string' || !data.selected) return;
    askedAt = Number.NEGATIVE_INFINITY;
    copyText(data.selected, typeof data.table === 'string' ? data.table : undefined).catch(() => {});
  };
  document.addEventListener('keydown', pass);
  document.addEventListener('copy', copy);
  const stopHearing = hearPage(frame, take);
  return () => {
    document.removeEventListener('keydown', pass);
    document.removeEventListener('copy', copy);
    stopHearing();
  };
}

const pageItself: PageOfFrame = (frame) => frame?.contentWindow;

/** Until somebody has touched a page that fills the screen, the app has its keys: it is scrolled and copied even so. */
export function useKeysUntilTouched(
  frame: RefObject<HTMLIFrameElement | null>,
  isOn: boolean,
  pageOf: PageOfFrame = pageItself,
) {
  useEffect(() => (isOn ? passHarmlessKeys(frame, true, pageOf) : undefined), [frame, isOn, pageOf]);
}

/**
 * Keys stay in the app though somebody touches a frame: where there is only something to be turned by hand, or where
 * nothing that is typed may be heard. True for a page that keeps taking them: it has to go, as it could do so unseen.
 */
export function useKeptKeys(
  frame: RefObject<HTMLIFrameElement | null>,
  isOn: boolean,
  onFight?: () => void,
  onTake?: () => void,
): boolean {
  const [fights, setFights] = useState(false);
  const tellTake = useEffectEvent(() => onTake?.());
  const fight = useRef(onFight);
  fight.current = onFight;
  useEffect(() => {
    if (!isOn) return;
    let takes: number[] = [];
    let typedAt = Number.NEGATIVE_INFINITY;
    const noteLetter = ({ key, target, ctrlKey, metaKey, altKey }: KeyboardEvent) => {
      if (key.length === 1) typedAt = Date.now();
      // Whoever has just touched the page means it, as in a game.
      const isMeant = takes.length > 0 && target === document.body && !ctrlKey && !metaKey && !altKey;
      if (isMeant && /^(.|ArrowLeft|ArrowRight)$/u.test(key)) fight.current?.();
    };
    const takeBack = () => {
      const { activeElement, body } = document;
      // Firefox names the frame only later, and leaves it at once only for another element.
      const hasThem =
        activeElement === frame.current || (activeElement === body && frame.current?.matches(':hover'));
      const place = hasThem && frame.current?.parentElement;
      if (!place) return false;
      place.tabIndex = -1;
      place.focus({ preventScroll: true });
      place.blur();
      return true;
    };
    const count = () => {
      tellTake();
      const now = Date.now();
      takes = [...takes.filter((at) => now - at < 1000), now];
      const most = now - typedAt < 1000 ? MOST_TAKES_OF_TYPING : MOST_TAKES;
      if (!fight.current || takes.length <= most) return;
      setFights(true);
      fight.current();
    };
    const keep = () => {
      const hadThem = takeBack();
      // At once is too early for some of them, and later leaves a moment to others.
      setTimeout(() => {
        const isFromFrame = takeBack() || hadThem;
        if (isFromFrame && document.hasFocus()) count();
      });
    };
    window.addEventListener('blur', keep);
    document.addEventListener('keydown', noteLetter, true);
    if (document.activeElement === frame.current) keep();
    const stopPassing = passHarmlessKeys(frame, fight.current !== undefined);
    return () => {
      stopPassing();
      window.removeEventListener('blur', keep);
      document.removeEventListener('keydown', noteLetter, true);
      setFights(false);
    };
  }, [frame, isOn]);
  return fights;
}
