import type { Route } from './openRoutes';

let pending: Route | null = null;

/** Opens this page instead of the welcome page after the sign-out that is about to happen. */
export function routeAfterSignOut(route: Route) {
  pending = route;
}

/** Returns the page and forgets it. */
export function takeRouteAfterSignOut(): Route | null {
  const route = pending;
  pending = null;
  return route;
}
