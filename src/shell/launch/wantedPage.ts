import { routeFromOutside } from '../navigator/outsideRoutes';

let wanted: string | null = null;

/** Where somebody was going who has to sign in first. */
export function rememberWantedPage(path: string) {
  const route = routeFromOutside(path);
  wanted = route === '/' ? null : route;
}

export const wantedPage = () => wanted;

export function forgetWantedPage() {
  wanted = null;
}
