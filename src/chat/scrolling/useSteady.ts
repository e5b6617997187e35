import { type RefObject, useCallback, useEffect, useEffectEvent, useRef } from 'react';
import type { View } from 'react-native';
import type { OpenChat } from '@/chat/openChat';
import { AIMED_MS } from '@/lib/pressTimes';

const LOOK_MS = 100;
/** A phone may lay out a list that grows before it scrolls it: one look alone tells little. */
const KEPT_LOOKS = 5;
const SAME_PLACE = 4;

type Look = { at: number; onScreen: number; inList: number };

function lookAt(chat: OpenChat, view: View): Look {
  const { y } = view.getBoundingClientRect();
  const list = chat.views.list?.content()?.getBoundingClientRect();
  return { at: Date.now(), onScreen: y, inList: y - (list?.y ?? 0) };
}

const isNear = (one: number, other: number) => Math.abs(one - other) < SAME_PLACE;

/** Gives a rule that says whether a view stood where it is when a finger set out for it. Readers may scroll it there. */
export function useSteady(
  chat: OpenChat,
  view: RefObject<View | null>,
  isPushed: boolean,
  onMoved: () => void,
) {
  const looks = useRef<readonly Look[]>([]);
  const moved = useEffectEvent(onMoved);
  useEffect(() => {
    if (!isPushed) return;
    const look = () => {
      if (!view.current) return;
      const now = lookAt(chat, view.current);
      if (looks.current.at(-1)?.onScreen !== now.onScreen) moved();
      looks.current = [...looks.current, now].slice(-KEPT_LOOKS);
    };
    const timer = setInterval(look, LOOK_MS);
    look();
    return () => {
      clearInterval(timer);
      looks.current = [];
    };
  }, [chat, view, isPushed]);
  return useCallback(() => {
    if (!view.current) return true;
    const now = lookAt(chat, view.current);
    const setOutAt = now.at - AIMED_MS;
    // The list may not have told yet that a reader moves it.
    const isReaders = chat.scroll.sentAt <= setOutAt;
    const before = looks.current.filter(({ at }) => at <= setOutAt);
    const isSame = ({ onScreen, inList }: Look) =>
      isNear(onScreen, now.onScreen) || (isReaders && isNear(inList, now.inList));
    return !before.length || before.some(isSame);
  }, [chat, view]);
}
