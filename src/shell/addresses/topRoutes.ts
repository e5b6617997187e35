import { canDockSidebar } from '@/ui/layout/windowSizes';

const TOP_ROUTES = [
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
const TOP = new RegExp(`^/(?:(?:${TOP_ROUTES.join('|')})|(?:chat|rooms)/[^/]+)$`);

const BARE_ROUTES = ['/', '/login', '/forgot-password', '/profile-setup', '/onboarding'];
export const isBareRoute = (path: string) => BARE_ROUTES.includes(path);

const OPEN_PAGES = [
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
export const isOpenToVisitors = (path: string) => OPEN_PAGES.includes(path.split('/')[1] ?? '');

export const isSection = (route: string) =>
  TOP_ROUTES.includes(route.replace(/^\/(\(tabs\)\/)?/, '').split(/[?#]/)[0] ?? '');

/** On these pages a swipe or the back button opens the drawer. */
export const isTopRoute = (path: string) => TOP.test(path);

export const docksSidebar = (path: string, signedIn: boolean, window: { width: number; height: number }) =>
  signedIn && !isBareRoute(path) && canDockSidebar(window.width, window.height);
