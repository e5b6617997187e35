import { useQuery } from '@tanstack/react-query';
import { useGlobalSearchParams, usePathname, useSegments } from 'expo-router';
import { useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { openNewChat } from '@/chat/requests/chatRoutes';
import { mainConversationQuery } from '@/conversations/threads/mainConversation';
import {
  closeDrawer,
  isDrawerOpen,
  openDrawer,
  takeOpenDrawerRequest,
} from '@/navigation/drawer/drawerState';
import { type DrawerPlace, drawerPlaceOf, isOtherPage, openPageOf, openProjectOf } from './drawerPlaces';

/** Ignores a second tap while the panel slides away, because the tap would hit another entry. */
const NEXT_TAP_MS = 450;

export function useDrawerNavigation(docked: boolean, userId: string | null) {
  const path = usePathname();
  const params = useGlobalSearchParams();
  const mainConversation = useQuery({ ...mainConversationQuery, enabled: userId !== null });

  const currentPlace = drawerPlaceOf(path, params, mainConversation.data?.id);
  const visit = `${path} ${currentPlace}`;
  /** Marks the tapped entry at once, until its page has opened. */
  const [tapped, setTapped] = useState<{ place: DrawerPlace; from: string } | null>(null);
  if (tapped && tapped.from !== visit) setTapped(null);

  // When something else opens another page, such as a link or the browser's Back, the drawer closes. Only after
  // an import of chats does it open with the next page, to show them.
  const page = openPageOf(useSegments().join('/'), params);
  const lastPage = useRef(page);
  useEffect(() => {
    if (isOtherPage(lastPage.current, page)) {
      if (takeOpenDrawerRequest()) openDrawer();
      else if (isDrawerOpen()) closeDrawer();
    }
    lastPage.current = page;
  });

  const latest = useRef({ currentPlace, visit });
  useLayoutEffect(() => {
    latest.current = { currentPlace, visit };
  });
  const lastTap = useRef(0);

  const actions = useMemo(() => {
    /** For pages that open without a tap in the drawer, such as after a project was deleted. */
    const leaveWithoutTap = (open: () => void) => {
      if (!docked) closeDrawer();
      // The panel must start to move before the next page renders, which takes a second on slow phones.
      requestAnimationFrame(() => setTimeout(open));
    };
    const leave = (open: () => void, tappedPlace?: DrawerPlace) => {
      if (!docked) {
        const at = Date.now();
        if (at - lastTap.current < NEXT_TAP_MS) return;
        lastTap.current = at;
      }
      if (tappedPlace) setTapped({ place: tappedPlace, from: latest.current.visit });
      leaveWithoutTap(open);
    };
    return {
      leave,
      leaveWithoutTap,
      leaveForNewChat: () => leave(openNewChat),
      /** Compares with the page on screen, not with a tapped entry whose page is still opening. */
      isAt: (other: DrawerPlace) => latest.current.currentPlace === other,
    };
  }, [docked]);

  const openProject = openProjectOf(path, params);
  return useMemo(
    () => ({ ...actions, currentPlace, shownPlace: tapped?.place ?? currentPlace, openProject }),
    [actions, currentPlace, tapped, openProject],
  );
}

export type DrawerNavigation = ReturnType<typeof useDrawerNavigation>;
