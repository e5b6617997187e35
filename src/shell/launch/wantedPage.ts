import { routeFromOutside } from '@/shell/addresses/outsideRoutes';

let wanted: { route: string; userId: string | null } | null = null;

/** Where somebody was going who has to sign in first; `userId`: nobody else is to end up there. */
export function rememberWantedPage(address: string, userId: string | null = null) {
  const route = routeFromOutside(address);
  wanted = route === '/' ? null : { route, userId };
}

export const wantedPage = (userId: string | null) =>
  wanted && (!wanted.userId || wanted.userId === userId) ? wanted.route : null;

export function forgetWantedPage() {
  wanted = null;
}
