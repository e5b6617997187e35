import { useQuery } from '@tanstack/react-query';
import { useGlobalSearchParams, usePathname, useSegments } from 'expo-router';
import { useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { openNewChat } from '@/chat/requests/chatRoutes';
import { mainConversationQuery } from '@/conversations/threads/mainConversation';
import { closeDrawer, isDrawerOpen, openDrawer, takeDrawerWish } from '@/navigation/drawer/drawerState';
import { type DrawerPlace, drawerPlaceOf, isOtherPage, openPageOf, openProjectOf } from './drawerPlaces';

/** A second tap on the sliding panel would open whatever slid under the finger. */
const NEXT_TAP_MS = 450;

/** Where the user is, and how the drawer's entries lead elsewhere. */
export function useDrawerNavigation(docked: boolean, userId: string | null) {
  const path = usePathname();
  const params = useGlobalSearchParams();
  const main = useQuery({ ...mainConversationQuery, enabled: userId !== null });

  const place = drawerPlaceOf(path, params, main.data?.id);
  const visit = `${path} ${place}`;
  /** The entry that was tapped shows as the current one before its screen is there. */
  const [tapped, setTapped] = useState<{ place: DrawerPlace; from: string } | null>(null);
  if (tapped && tapped.from !== visit) setTapped(null);

  // A link, the browser's way back or the end of the session leads elsewhere: the drawer must not cover it.
  const page = openPageOf(useSegments().join('/'), params);
  const lastPage = useRef(page);
  useEffect(() => {
    if (isOtherPage(lastPage.current, page)) {
      if (takeDrawerWish()) openDrawer();
      else if (isDrawerOpen()) closeDrawer();
    }
    lastPage.current = page;
  });

  const now = useRef({ place, visit });
  useLayoutEffect(() => {
    now.current = { place, visit };
  });
  const lastTap = useRef(0);

  const steps = useMemo(() => {
    const leaveAtOnce = (open: () => void) => {
      if (!docked) closeDrawer();
      // Once the panel moves and the entry looks tapped: a slow phone draws the next page for a second.
      requestAnimationFrame(() => setTimeout(open));
    };
    const leave = (open: () => void, to?: DrawerPlace) => {
      if (!docked) {
        const at = Date.now();
        if (at - lastTap.current < NEXT_TAP_MS) return;
        lastTap.current = at;
      }
      if (to) setTapped({ place: to, from: now.current.visit });
      leaveAtOnce(open);
    };
    return {
      /** Every entry that leads elsewhere goes this way. */
      leave,
      leaveAtOnce,
      leaveForNewChat: () => leave(openNewChat),
      /** By the route alone, whatever was tapped since. */
      isAt: (other: DrawerPlace) => now.current.place === other,
    };
  }, [docked]);

  const openProject = openProjectOf(path, params);
  return useMemo(
    () => ({ ...steps, place, shownPlace: tapped?.place ?? place, openProject }),
    [steps, place, tapped, openProject],
  );
}

export type DrawerNavigation = ReturnType<typeof useDrawerNavigation>;
