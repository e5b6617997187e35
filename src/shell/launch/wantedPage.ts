import { session } from '@/api/session/session';
import { NOT_HERE } from '@/update/gate/routeRules';
import { routeFromOutside } from '../addresses/outsideRoutes';

/** The next window follows at once. Who opens the app later begins anew. */
const NEXT_WINDOW_MS = 30_000;

let wanted: { route: string; userId: string | null; until: number } | null = null;

/** Where somebody was going who has to sign in first; `userId`: nobody else is to end up there. */
export function rememberWantedPage(address: string, userId: string | null = null, until = Infinity) {
  const route = routeFromOutside(address);
  wanted = route === '/' ? null : { route, userId, until };
}

/** The page of a window that goes, for the next one. */
export function rememberPageOfWindow(address: string) {
  const userId = session.getUserId();
  const [path = ''] = address.split('?');
  if (userId && !NOT_HERE.test(path)) rememberWantedPage(address, userId, Date.now() + NEXT_WINDOW_MS);
}

export const wantedPage = (userId: string | null) =>
  wanted && (!wanted.userId || wanted.userId === userId) && Date.now() < wanted.until ? wanted.route : null;

export function forgetWantedPage() {
  wanted = null;
}
