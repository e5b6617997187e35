import { useEffect, useEffectEvent, useImperativeHandle, useMemo, useRef, useState } from 'react';
import { View } from 'react-native';
import { isRecord } from '@/lib/isRecord';
import { parseJson } from '@/lib/parseJson';
import { useStepsBack } from '../screen/layers';
import { randomUuid } from '../system/random';
import { atStart } from './atStart';
import { useEndlessPage } from './endlessPage';
import { useEscapeFromFrame } from './escapeFromFrame';
import { useFrameDoor } from './frameDoor';
import { hearPage } from './hearPage';
import { pageInside, useKeysUntilTouched } from './keptKeys';
import { GOES_ON } from './keptStorage';
import { useKeysOfApp } from './keysOfApp';
import { askLastWords, useLastWords } from './lastWords';
import {
  inAttribute,
  LEFT_EMPTY,
  type LockedWebViewProps,
  MOST_STEPS_BACK,
  NO_WINDOW_OF_ITS_OWN,
  originOf,
  textFramePage,
  textSandbox,
} from './lockedWebPage';
import { type PageInTurn, usePagesInTurn } from './pagesInTurn';
import { knowingItsPlace, PLACE_OF_PAGE, refreshingItself } from './placeOfPage';
import { refusedInFrame } from './refusedInFrame';
import { useSamePages } from './samePages';
import { withLedFiles } from './scriptFiles';
import { changedItems, createKeeper, keepStored, readStored } from './storedByPages';
import { GO_BACK, TELL_FIELDS, touchWatch } from './touchWatch';
import { isStep, type Way, wayTo, withoutLastStep } from './wayOfPages';

/** Reading all of a long page would take seconds: thousands of boxes in one another are slow. */
const LONGEST_HEAD = 50_000;
const titleOf = (html: string) =>
  new DOMParser().parseFromString(html.slice(0, LONGEST_HEAD), 'text/html').title;

const changedBy = ({ changed }: Readonly<Record<string, unknown>>) =>
  typeof changed === 'string' ? changedItems(parseJson(changed)) : undefined;

/**
 * Somebody's page from our own site, in a browser. A frame of that site could read what the app keeps: so the page is
 * put into one without an origin, as text, and each of its links is asked about.
 */
export function FencedPage({
  ref,
  url,
  own,
  toldAddress = (address) => address,
  keptApartAs = url,
  covered = false,
  startScript,
  mayOpen,
  onMessage,
  onPlace,
  onLoad,
  onError,
  onStepFailed,
  onEndless,
  style,
}: LockedWebViewProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const [key] = useState(randomUuid);
  /** The last one is shown; the others are for the way back. */
  const [places, setPlaces] = useState<Way>([{ address: url }]);
  const step = places.length;
  const { address = url, sent } = places.at(-1) ?? {};
  const { pages, turns } = usePagesInTurn();
  const shown = pages.at(-1);
  /** What its pages keep only for one another. */
  const passing = useRef('{}');
  /** What stood in the fields of each of them, for who comes back. */
  const filled = useRef(new Map<number, { fields: string; staysAsLeft: boolean }>());
  const shownStep = useRef(step);
  const visits = useRef(0);
  /** The way to the page that is shown. */
  const wayToShown = useRef<Way>(null);
  const host = useRef({ mayOpen, onMessage, onPlace, onError, onStepFailed, onEndless });
  host.current = { mayOpen, onMessage, onPlace, onError, onStepFailed, onEndless };
  const wasEndless = useEndlessPage(keptApartAs);
  const floods = useFrameDoor(true, onError);
  useEscapeFromFrame(frame);
  const isAway = useKeysOfApp(frame, covered, own);
  useKeysUntilTouched(frame, !covered, pageInside);
  const keepLate = useMemo(() => createKeeper(keptApartAs), [keptApartAs]);
  const hearLate = (data: unknown) => {
    if (!isRecord(data) || data.key !== key) return false;
    keepLate(changedBy(data));
    return data.isLeaving === true;
  };
  useLastWords(frame, keptApartAs, hearLate, own);

  const give = (value: unknown) => frame.current?.contentWindow?.[0]?.postMessage(value, '*');
  useImperativeHandle(ref, () => ({ send: give, tell: give, run() {}, tellInside: give }));
  const tellSleepers = (told: object) => {
    turns.endOutdated();
    for (const [step, { staysAsLeft }] of filled.current)
      if (!staysAsLeft && step !== shownStep.current) filled.current.delete(step);
    for (const sleeper of frame.current?.parentElement?.querySelectorAll('iframe') ?? [])
      if (sleeper !== frame.current) pageInside(sleeper)?.postMessage(told, '*');
  };
  const tellSamePages = useSamePages(keptApartAs, (changed) => {
    tellSleepers({ changed });
    give({ changed });
  });

  const [steps, setSteps] = useState(0);
  /** How the page that is shown would be left. */
  const left = useRef({ stepsWithin: steps, staysAsLeft: false });
  left.current.stepsWithin = steps;
  const allSteps = Math.min(MOST_STEPS_BACK, steps + places.filter(isStep).length);
  useStepsBack(covered || !shown || isAway ? 0 : allSteps, () => {
    const here = wayToShown.current;
    // Nobody waits for the next page any longer.
    if (here && here.length < places.length) return setPlaces(here);
    if (!steps) return setPlaces(withoutLastStep);
    give(GO_BACK);
    // Whatever the page makes of it: nobody is held there.
    setSteps((now) => Math.max(0, now - 1));
  });

  useEffect(() => {
    if (!covered) return;
    pageInside(frame.current)?.postMessage(TELL_FIELDS, '*');
    // They would hear what is typed above them.
    turns.endSleepers();
  }, [covered, turns]);

  useEffect(() => {
    if (shown && places === wayToShown.current) pageInside(frame.current)?.postMessage(GOES_ON, '*');
  }, [shown, places]);

  useEffect(() => {
    if (wasEndless) return host.current.onEndless?.();
    // When it comes back, it finds what it has stored by then.
    if (isAway) {
      wayToShown.current = null;
      return turns.endAll();
    }
    host.current.onPlace?.(address, '');
    // Reading a long page takes our time, while the one below would take the keys.
    if (covered || places === wayToShown.current) return;
    const reading = new AbortController();
    const show = (page: PageInTurn) => {
      shownStep.current = step;
      wayToShown.current = places;
      turns.show(page, { ...left.current });
      setSteps(page.stepsWithin);
      host.current.onPlace?.(page.address, titleOf(page.html));
    };
    const read = async () => {
      // What the page that goes still stores, an earlier one wouldn't know.
      if (turns.asleepAt(step)) await askLastWords(frame.current);
      const earlier = turns.asleepAt(step);
      if (reading.signal.aborted) return;
      if (earlier) return show(earlier);
      const answer = await fetch(address, {
        signal: reading.signal,
        referrerPolicy: 'no-referrer',
        ...(sent !== undefined && { method: 'POST', body: new URLSearchParams(sent) }),
      });
      // Whoever has sent a wrong password is told so by the page that answers.
      if (!answer.ok && wayToShown.current && sent === undefined)
        throw new Error('The link leads to no page');
      // As on phones, its page is shown until somebody takes it away.
      if (!answer.ok) host.current.onError?.(answer.status);
      const html = await withLedFiles(refreshingItself(knowingItsPlace(await answer.text())), {
        address: answer.url,
        folder: new URL('.', url).href,
        signal: reading.signal,
      });
      reading.signal.throwIfAborted();
      await askLastWords(frame.current);
      const items = (await readStored(keptApartAs)) ?? '{}';
      visits.current += 1;
      const isGoingOn = wayToShown.current && wayToShown.current.length <= step;
      if (reading.signal.aborted) return;
      show({
        ...{ step, visit: visits.current, address: answer.url + new URL(address).hash, html, stepsWithin: 0 },
        stored: `[${items},${passing.current}]`,
        filled: isGoingOn ? undefined : filled.current.get(step)?.fields,
      });
    };
    read().catch(() => {
      if (reading.signal.aborted) return;
      if (!wayToShown.current) return host.current.onError?.();
      // Somebody may have written much into the page that is there.
      setPlaces(wayToShown.current);
      host.current.onStepFailed?.();
    });
    return () => reading.abort();
  }, [places, step, address, sent, keptApartAs, wasEndless, isAway, covered, url, turns]);

  const tellSleepersNow = useEffectEvent(tellSleepers);
  useEffect(() => {
    const hear = (data: unknown) => {
      if (data === LEFT_EMPTY) {
        // Nobody knows where to: a page that was touched begins anew.
        if (!navigator.userActivation?.isActive) return host.current.onError?.();
        wayToShown.current = null;
        turns.endAll();
        setPlaces((all) => [...all]);
        return host.current.onStepFailed?.();
      }
      if (!isRecord(data) || data.key !== key) return;
      const changed = changedBy(data);
      const session = typeof data.passing === 'string' ? data.passing : passing.current;
      if (changed || session !== passing.current) tellSleepersNow({ changed, passing: session });
      passing.current = session;
      if (typeof data.filled === 'string') {
        const staysAsLeft = data.staysAsLeft === true;
        filled.current.set(shownStep.current, { fields: data.filled, staysAsLeft });
        left.current.staysAsLeft = staysAsLeft;
      }
      if (changed) {
        void keepStored(keptApartAs, changed);
        tellSamePages.current?.(changed);
      }
      const isTouched = data.isTouched === true;
      // Nobody is held by a page that goes on by itself.
      const most = isTouched ? MOST_STEPS_BACK : 0;
      const { steps: told } = data;
      if (typeof told === 'number') setSteps((now) => Math.min(told, Math.max(now, most)));
      if (typeof data.posted === 'string')
        host.current.onMessage?.(data.posted, originOf(address), isTouched);
      const { leavesTo } = data;
      const form = typeof data.sent === 'string' && { sent: data.sent };
      if (typeof leavesTo !== 'string') return;
      // A page that only goes back names none.
      if (!leavesTo) return setPlaces(withoutLastStep);
      if (!host.current.mayOpen(leavesTo, true, isTouched)) return;
      const next = { address: leavesTo, ...form, isStep: data.wasTouched === true };
      setPlaces((all) => wayTo(next, all, all === wayToShown.current));
    };
    return hearPage(frame, hear);
  }, [key, address, keptApartAs, tellSamePages, turns]);

  if (!shown || isAway || floods) return <View style={style} />;
  const textOf = ({ address, html, stored, filled }: PageInTurn) => {
    const base = `<base href="${inAttribute(toldAddress(address))}">`;
    const start = `${base}${touchWatch(key, stored, filled)}${refusedInFrame(own)}${PLACE_OF_PAGE}<script>Storage.isRead = false; ${startScript ?? ''}</script>`;
    return textFramePage(atStart(html, start), own);
  };
  return (
    <View style={style}>
      {pages.map((page) => (
        <iframe
          key={page.visit}
          ref={page === shown ? frame : undefined}
          hidden={page !== shown}
          srcDoc={textOf(page)}
          title={url}
          sandbox={textSandbox(own)}
          allow={NO_WINDOW_OF_ITS_OWN}
          referrerPolicy="no-referrer"
          onLoad={onLoad}
          style={{ border: 'none', width: '100%', height: '100%', background: '#fff' }}
        />
      ))}
    </View>
  );
}
