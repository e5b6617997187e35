import type { Route } from './openRoutes';

let next: Route | null = null;

/** Where the next sign-out leads instead of the sign-in page. */
export function routeAfterSignOut(route: Route) {
  next = route;
}

export function takeRouteAfterSignOut(): Route | null {
  const route = next;
  next = null;
  return route;
}
