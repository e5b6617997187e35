import { randomUUID } from 'node:crypto';
import { createLivePicture } from '../computers/live/livePicture';
import type { Point, Size } from '../core/geometry';
import { type Fields, isRecord, textOf } from '../core/http';
import { HOUR, serverTime } from '../core/time';
import { drawPage } from './drawPage';
import {
  clickPart,
  dragAreas,
  goTo,
  openTab,
  partAt,
  pressKey,
  scroll,
  slide,
  type Tab,
  type as typeInto,
  write,
} from './tab';
import type { PagePart } from './webPages';

/** The cloud computer sleeps with its browser. */
export const SLEEPS_AFTER_MS = 2 * HOUR;
const USUAL_SIZE: Size = { width: 1280, height: 800 };
const SECOND = 1000;

type Handoff = { readonly id: string; readonly reason: string; isPutAway: boolean };

const numberOf = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : 0);

/** A browser that can be watched and controlled remotely. It starts fresh with the service. */
export function createCloudBrowser() {
  let tabs: Tab[] = [openTab()];
  let current = tabs[0] ?? openTab();
  let size = USUAL_SIZE;
  let seq = 0;
  let usedAt = 0;
  let startedAt: string | null = null;
  let pointer: Point = { x: 640, y: 400 };
  /** Set while the mouse button is down: the element that is dragged. */
  let held: { part: PagePart | undefined } | null = null;
  let handoff: Handoff | null = null;
  let isControlled = false;
  let teach: Fields | null = null;
  const listeners = new Set<() => void>();

  const picture = createLivePicture(() => drawPage({ tab: current, size, pointer, isHeld: held !== null }));
  let drawnAt = 0;

  const isAwake = () => Date.now() - usedAt < SLEEPS_AFTER_MS;
  function changed() {
    if (!isAwake()) startedAt = serverTime();
    usedAt = Date.now();
    seq += 1;
    picture.changed();
    for (const listener of listeners) listener();
  }

  function press(point: Point) {
    pointer = point;
    held = { part: partAt(current, point) };
  }
  function move(point: Point) {
    pointer = point;
    if (held?.part?.kind !== 'slider' || !slide(current, held.part, point.x)) return;
    goTo(current, held.part.to);
    held = { part: undefined };
  }
  function lift() {
    // A slider released halfway jumps back.
    if (held) current.slid = 0;
    held = null;
  }

  function takeEvent(event: Fields) {
    const point = { x: numberOf(event.x), y: numberOf(event.y) };
    switch (event.t) {
      case 'click':
        pointer = point;
        lift();
        return clickPart(current, partAt(current, point));
      case 'down':
        return press(point);
      case 'move':
        return move(point);
      case 'up':
        move(point);
        return lift();
      case 'wheel':
        pointer = point;
        return scroll(current, numberOf(event.dy), size);
      case 'key':
        return pressKey(current, event.key);
      case 'text':
        return typeInto(current, textOf(event.text));
    }
  }

  const browser = {
    isAwake,
    startedAt: () => (isAwake() ? startedAt : null),
    wake() {
      if (!isAwake()) changed();
      usedAt = Date.now();
    },
    restart() {
      current = openTab();
      tabs = [current];
      [held, handoff, teach, isControlled] = [null, null, null, false];
      changed();
      usedAt = 0;
    },
    picture() {
      const second = Math.floor(Date.now() / SECOND);
      if (second !== drawnAt) picture.changed();
      drawnAt = second;
      return picture;
    },
    size: () => size,
    onChange(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },

    state: (): Fields =>
      isAwake()
        ? {
            active: true,
            seq,
            url: current.url,
            ...size,
            tabs: tabs.map(({ id, url, page }) => ({
              id,
              url,
              title: page.title,
              active: id === current.id,
            })),
            drag_areas: dragAreas(current),
            editable_focused: current.focus !== null,
            handoff_id: handoff?.id ?? null,
            handoff_requested: handoff !== null && !handoff.isPutAway,
            handoff_pending: handoff !== null,
            reason: handoff?.reason ?? null,
            controlling: isControlled,
            teach,
          }
        : { active: false, seq },
    texts: () => Object.fromEntries(current.texts),

    take(events: unknown) {
      if (Array.isArray(events)) for (const event of events) if (isRecord(event)) takeEvent(event);
      changed();
    },
    release() {
      if (held === null) return;
      lift();
      changed();
    },
    open(url: string) {
      goTo(current, url);
      changed();
    },
    setSize(next: Size) {
      size = next;
      changed();
    },
    newTab(url?: string) {
      current = openTab(url || undefined);
      tabs = [...tabs, current];
      changed();
    },
    showTab(id: string) {
      current = tabs.find((tab) => tab.id === id) ?? current;
      changed();
    },
    closeTab(id: string) {
      const place = tabs.findIndex((tab) => tab.id === id);
      const others = tabs.filter((tab) => tab.id !== id);
      tabs = others.length ? others : [openTab()];
      if (current.id === id) current = tabs[Math.min(place, tabs.length - 1)] ?? current;
      changed();
    },
    fill(answers: Fields) {
      for (const [name, answer] of Object.entries(answers)) write(current, name, textOf(answer));
      changed();
    },

    setTeach(session: Fields) {
      teach = session;
      changed();
    },
    setControlled(by: boolean) {
      isControlled = by;
      changed();
    },
    /** The assistant asks the user to act on the page. Returns the request's id. */
    askForHelp(reason: string): string {
      handoff = { id: randomUUID(), reason, isPutAway: false };
      changed();
      return handoff.id;
    },
    putHandoffAway(id: string) {
      if (handoff?.id === id) handoff.isPutAway = true;
      changed();
    },
    /** Returns the id of the request that has ended. */
    endHandoff(): string | null {
      const ended = handoff?.id ?? null;
      handoff = null;
      changed();
      return ended;
    },
  };
  return browser;
}

export type CloudBrowser = ReturnType<typeof createCloudBrowser>;
