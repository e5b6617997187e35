import { createContext, type ReactNode, useCallback, useEffect, useReducer, useRef, useState } from 'react';
import { View } from 'react-native';
import { screenSize } from '@/platform/screen/screenSize';
import { appState } from '@/platform/system/appState';
import { useSightings } from '@/ui/layout/openModals';
import { onceReadable } from './fingerRest';

/** The question that has come up by itself around a view; null where somebody has opened what is there. */
export const UnaskedContext = createContext<string | null>(null);

/** Nobody can have read yet what has come up: its buttons hear nothing, and look so. */
export const UnreadContext = createContext(false);

/** Says whether what a finger meets stood there already when the finger set out. */
export const SteadyContext = createContext<() => boolean>(() => true);

/** Nobody plays on for so long without seeing what lies over the game: by now, taps are meant for the question. */
const PLAYS_ON_MS = 2500;

/**
 * Whether nobody can have read yet what came up. Whoever taps on and on, as in a game, begins to read when the finger
 * rests: `noteTap` is told of each tap until then.
 */
export function useUnread(visible: boolean, unasked: string | null) {
  const [read, setRead] = useState<string | null>(null);
  const [waits, beginAnew] = useReducer((count: number) => count + 1, 0);
  const cameUpAt = useRef(0);
  useEffect(() => {
    if (visible && unasked !== null) cameUpAt.current = Date.now();
  }, [visible, unasked]);
  const noteTap = useCallback(() => {
    if (Date.now() - cameUpAt.current < PLAYS_ON_MS) beginAnew();
  }, []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each tap begins the wait anew.
  useEffect(() => {
    if (!visible || unasked === null) return;
    const stop = onceReadable(() => setRead(unasked));
    return () => {
      stop();
      setRead(null);
    };
  }, [visible, unasked, waits]);
  return { isUnread: visible && unasked !== null && read !== unasked, noteTap, beginAnew };
}

/** The same for a question: it may also have come up while the app was away, or below another one. */
export function useUnreadQuestion(visible: boolean, question: string | null) {
  const isAsked = visible && question !== null;
  const sightings = useSightings(isAsked);
  const unread = useUnread(visible, isAsked ? `${question} ${sightings}` : null);
  const { beginAnew } = unread;
  useEffect(() => {
    if (!visible || question === null) return;
    return appState.subscribe((phase) => {
      if (phase === 'active' && !screenSize.restsInSplitScreen()) beginAnew();
    });
  }, [visible, question, beginAnew]);
  return unread;
}

type AnswersProps = { question: string; children: ReactNode };

/** The answers to a question that has come up by itself beside what people were busy with. */
export function AnswersOnceRead({ question, children }: AnswersProps) {
  const { isUnread, noteTap } = useUnreadQuestion(true, question);
  return (
    <UnaskedContext value={question}>
      <UnreadContext value={isUnread}>
        <View onTouchStart={isUnread ? noteTap : undefined}>{children}</View>
      </UnreadContext>
    </UnaskedContext>
  );
}
