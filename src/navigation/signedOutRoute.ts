import type { Route } from './openRoutes';

let next: Route | null = null;

/** The next sign-out opens this route instead of the sign-in page. */
export function routeAfterSignOut(route: Route) {
  next = route;
}

export function takeRouteAfterSignOut(): Route | null {
  const route = next;
  next = null;
  return route;
}
