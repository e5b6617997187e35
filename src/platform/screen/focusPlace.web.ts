import type { HostInstance } from 'react-native';
import { readFrom } from './readFrom.web';

const FIELD = 'input, textarea';
const CONTROL = '[tabindex="0"]:not(input, textarea)';
const PAGE_HEADING = '[role="heading"][aria-level="1"]';
/** Who takes an element away may have a place for the focus of its own. */
const OTHERS_FIRST_MS = 60;

/** What had the focus in one of the page's layers, and where it stood: from the inside out. */
type Stop = { layer: Element; element: Element; places: readonly { parent: Element; index: number }[] };

/** The newest last. */
let stops: readonly Stop[] = [];
let isUsed = false;
/** What had the focus last, and before. */
let recent: readonly unknown[] = [];

/**
 * When what has the focus is taken away, as an answered question, the browser starts over at the top of the page. The
 * focus then goes to what has taken its place.
 */
export function keepFocusPlace() {
  document.addEventListener('focusin', ({ target }) => {
    isUsed = true;
    recent = [target, recent[0]];
    const stop = target instanceof Element && stopAt(target);
    if (stop) stops = [...stops.filter(({ layer }) => layer !== stop.layer && layer.isConnected), stop];
  });
  let waiting: ReturnType<typeof setTimeout> | undefined;
  new MutationObserver(() => {
    if (waiting || !isLost()) return;
    waiting = setTimeout(() => {
      waiting = undefined;
      if (isLost()) recover();
    }, OTHERS_FIRST_MS);
  }).observe(document.body, { childList: true, subtree: true });
  new MutationObserver((changes) => {
    for (const { target } of changes) {
      if (target instanceof HTMLElement) (target.inert ? leaveCovered : returnTo)(target);
    }
  }).observe(document.body, { attributeFilter: ['inert'], subtree: true });
}

/** What had the focus in a view when something was laid over that. */
const left = new WeakMap<Element, HTMLElement>();

/** The focus goes on in what lies over the view. */
function leaveCovered(view: HTMLElement) {
  // A page may have given the focus to its own field by now.
  const element = recent.find((one) => one instanceof HTMLElement && view.contains(one));
  if (!(element instanceof HTMLElement)) return;
  left.set(view, element);
  setTimeout(() => {
    if (!view.inert || !hasNoFocus()) return;
    const [first] = view.nextElementSibling?.querySelectorAll(CONTROL) ?? [];
    if (first) takesFocus(first);
  }, OTHERS_FIRST_MS);
}

function returnTo(view: HTMLElement) {
  const element = left.get(view);
  left.delete(view);
  // A field would bring up the keyboard of a phone.
  if (element?.isConnected && hasNoFocus()) takesFocus(element);
}

/**
 * Whoever comes to a page begins to read at its heading; the first page is read from its beginning. Who types or walks
 * through the sidebar goes on there, and who comes back to a page has the focus where it was.
 */
export function landOn(heading: HostInstance) {
  if (isUsed && !isInReach(document.activeElement)) readFrom(heading);
}

/** Goes past what stands before the page, as a sidebar does. */
export function goToPage() {
  const page = document.querySelector('main');
  const places = [PAGE_HEADING, CONTROL].flatMap((kind) => [...(page?.querySelectorAll(kind) ?? [])]);
  places.filter(isInReach).some(takesFocus);
}

/** What has just been covered keeps the focus until the browser draws again. */
const isInReach = (element: Element | null) =>
  element !== null && element !== document.body && element.checkVisibility() && !element.closest('[inert]');

const hasNoFocus = () => document.activeElement === document.body;
const isLost = () => hasNoFocus() && stops.at(-1)?.element.isConnected === false;

function stopAt(element: Element): Stop | null {
  const places = [];
  for (let at = element; at.parentElement; at = at.parentElement) {
    if (at.parentElement === document.body) return { layer: at, element, places };
    places.push({ parent: at.parentElement, index: [...at.parentElement.children].indexOf(at) });
  }
  return null;
}

function recover() {
  const before = stops;
  stops = [];
  for (const { element, places } of [...before].reverse()) {
    if (takesFocus(element) || goesToField(places)) return;
    for (const { parent, index } of places) {
      const successor = parent.isConnected && (parent.children[index] ?? parent.lastElementChild);
      if (!successor) continue;
      // A whole page begins at its heading.
      const inside = [...successor.querySelectorAll(PAGE_HEADING), ...successor.querySelectorAll(CONTROL)];
      if ([successor, ...inside].some(takesFocus)) return ignorePresses();
    }
  }
  // One layer has followed another, and covers what lies below: the focus goes back there after it.
  stops = before.filter(({ layer }) => layer.isConnected);
}

/** Beside a field one goes on writing, as after a reply was stopped. On a phone that would bring up the keyboard. */
function goesToField(places: Stop['places']): boolean {
  if (matchMedia('(pointer: coarse)').matches) return false;
  const rest = places.find(({ parent }) => parent.isConnected)?.parent;
  const field = rest?.closest('[role="group"]')?.querySelector<HTMLElement>(FIELD);
  field?.focus({ preventScroll: true });
  return field !== undefined && field === document.activeElement;
}

function ignorePresses() {
  const successor = document.activeElement;
  const ignore = (event: KeyboardEvent) => {
    if (document.activeElement !== successor || (event.key !== 'Enter' && event.key !== ' ')) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  const heard = ['keydown', 'keyup'] as const;
  for (const name of heard) window.addEventListener(name, ignore, true);
  setTimeout(() => {
    for (const name of heard) window.removeEventListener(name, ignore, true);
  }, 500);
}

function takesFocus(element: Element) {
  if (!(element instanceof HTMLElement)) return false;
  if (element.matches(PAGE_HEADING)) readFrom(element);
  else if (element.matches(CONTROL)) element.focus({ preventScroll: true });
  return document.activeElement === element;
}
