import { type RefObject, useEffect } from 'react';
import { isRecord } from '@/lib/isRecord';
import { atStart } from './atStart';
import { hearPage } from './hearPage';

/**
 * Keys stay in the page where they are pressed: one that was given as text tells of Escape, before its own scripts. It
 * hears of a few that were kept from it (`useKeptKeys`).
 */
export const tellingEscape = (html: string): string => atStart(html, TELLING);

const TELLING = `<script>{
// It closes a list of the field, or empties it. Whoever presses it there once more wants to leave.
let left = null;
addEventListener('input', () => { left = null; }, true);
addEventListener('keydown', (event) => {
  if (event.key !== 'Escape' || event.repeat || event.isComposing || event.defaultPrevented) return;
  const [place] = event.composedPath();
  const isForField = place !== left && place.matches?.(':read-write, select');
  left = place;
  // What lies above the page is closed first. Older browsers know only some of it.
  const isMeant = !isForField && !document.querySelector(':is(dialog:modal, [popover]:not([popover=manual]):popover-open)');
  // The page around one hands it on.
  if (isMeant) parent.postMessage({ pressed: 'Escape' }, '*');
});
addEventListener('message', ({ source, data }) => {
  if (source !== parent && source !== parent.parent) return;
  const screen = innerHeight * 0.9;
  const ways = { ArrowUp: -40, ArrowDown: 40, PageUp: -screen, PageDown: screen, Home: -1e9, End: 1e9 };
  if (data?.pressed in ways) scrollBy(0, ways[data.pressed]);
  if (data?.pressed === 'select all') getSelection().selectAllChildren(document.body);
  if (data?.pressed !== 'copy') return;
  const selection = getSelection();
  const { body } = document;
  let table;
  // As text, a cell of two lines would become two rows.
  if (body.querySelector('table') && selection.rangeCount && selection.getRangeAt(0).commonAncestorContainer === body) {
    const copy = body.cloneNode(true);
    const copies = copy.querySelectorAll('*');
    body.querySelectorAll('*').forEach((one, place) => {
      const { display, userSelect, whiteSpace } = getComputedStyle(one);
      if (display === 'none' || userSelect === 'none') copies[place].remove();
      else if (one.matches('td')) copies[place].style.whiteSpace = whiteSpace;
    });
    copy.querySelectorAll('tr:empty').forEach((row) => row.remove());
    table = copy.innerHTML;
  }
  parent.postMessage({ selected: String(selection), table }, '*');
});
}</script>`;

/** Escape leaves what lies on top, also for somebody who is in a frame of it. */
export function useEscapeFromFrame(frame: RefObject<HTMLIFrameElement | null>) {
  useEffect(() => {
    // A page could else close what opens above it, as the sheet in which it is reported.
    const isInFrame = () => document.activeElement === frame.current && !frame.current?.closest('[inert]');
    return hearPage(frame, (data) => {
      if (!isInFrame() || !isRecord(data) || data.pressed !== 'Escape') return;
      frame.current?.dispatchEvent(
        new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true }),
      );
    });
  }, [frame]);
}
