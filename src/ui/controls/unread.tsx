import { createContext, type ReactNode, useEffect, useReducer, useState } from 'react';
import { View } from 'react-native';
import { UNREAD_MS } from '@/lib/pressTimes';
import { appState } from '@/platform/system/appState';

/** The question that has come up by itself around a view; null where somebody has opened what is there. */
export const UnaskedContext = createContext<string | null>(null);

/** Nobody can have read yet what has come up: its buttons hear nothing, and look so. */
export const UnreadContext = createContext(false);

/** Says whether what a finger meets stood there already when the finger set out. */
export const SteadyContext = createContext<() => boolean>(() => true);

/** Calls back when people can have read what has just come up. Gives what calls that off. */
export function onceReadable(act: () => void): () => void {
  const due = Date.now() + UNREAD_MS;
  let timer = setTimeout(() => {
    // A device that was busy has shown nothing meanwhile, and still has taps to tell of.
    timer = setTimeout(act, Math.min(Date.now() - due, UNREAD_MS));
  }, UNREAD_MS);
  return () => clearTimeout(timer);
}

/**
 * Whether nobody can have read yet what came up. Whoever taps on and on, as in a game, begins to read when the finger
 * rests: `noteTap` is told of each tap until then.
 */
export function useUnread(visible: boolean, unasked: string | null) {
  const [read, setRead] = useState<string | null>(null);
  const [taps, noteTap] = useReducer((count: number) => count + 1, 0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each tap begins the wait anew.
  useEffect(() => {
    if (!visible || unasked === null) return;
    const stop = onceReadable(() => setRead(unasked));
    return () => {
      stop();
      setRead(null);
    };
  }, [visible, unasked, taps]);
  return { isUnread: visible && unasked !== null && read !== unasked, noteTap };
}

/** The same for a question: it may also have come up while the app was away. */
export function useUnreadQuestion(visible: boolean, question: string | null) {
  const unread = useUnread(visible, question);
  const { noteTap } = unread;
  useEffect(() => {
    if (!visible || question === null) return;
    return appState.subscribe((phase) => phase === 'active' && noteTap());
  }, [visible, question, noteTap]);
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
