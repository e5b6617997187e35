import { canDockSidebar } from '@/ui/layout/windowSizes';
import { isSignInPage } from '@/update/gate/routeRules';

/** The tabs below "/(tabs)/", which the drawer opens. */
const SECTIONS = [
  'assistant',
  'room',
  'apps',
  'mine',
  'files',
  'friends',
  'settings',
  'projects',
  'project',
  'connectors',
  'skills',
  'bots',
  'computer',
];
const TOP_ROUTE = new RegExp(`^/(?:(?:${SECTIONS.join('|')})|(?:chat|rooms)/[^/]+)$`);

/** First segments of the pages that open without an account. */
const PUBLIC_PAGES = [
  '',
  'login',
  'forgot-password',
  'profile-setup',
  'onboarding',
  'legal',
  'shared-chat',
  'shared-file',
  'app-run',
  'web',
  'gallery',
];
export const isPublicPage = (path: string) => PUBLIC_PAGES.includes(path.split('/')[1] ?? '');

export const isSection = (route: string) =>
  SECTIONS.includes(route.replace(/^\/(\(tabs\)\/)?/, '').split(/[?#]/)[0] ?? '');

/** On these pages a swipe or the back button opens the drawer. */
export const isTopRoute = (path: string) => TOP_ROUTE.test(path);

/** True if the sidebar stands beside the page, instead of sliding over it. */
export const docksSidebar = (path: string, signedIn: boolean, window: { width: number; height: number }) =>
  signedIn && !isSignInPage(path) && canDockSidebar(window.width, window.height);
