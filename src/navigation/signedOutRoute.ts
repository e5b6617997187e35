import type { Route } from './openRoutes';

let next: Route | null = null;

export function routeAfterSignOut(route: Route) {
  next = route;
}

export function takeRouteAfterSignOut(): Route | null {
  const route = next;
  next = null;
  return route;
}
