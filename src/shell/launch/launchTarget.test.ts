import { type LaunchFacts, launchTarget } from './launchTarget';

const ready: LaunchFacts = {
  initializing: false,
  user: { profile_completed: true },
  onboarded: true,
  pushRoute: null,
  incomingRoute: null,
  resumedRoute: null,
  fallbackRoute: 'new chat',
};

test.each<[string, Partial<LaunchFacts>, string | null]>([
  ['nothing wanted', {}, 'new chat'],
  ['the session is still being read', { initializing: true, user: null }, null],
  ['signed out, whatever else is unknown', { user: null, onboarded: undefined }, '/login'],
  ['an account that never said if its profile is complete', { user: {} }, 'new chat'],
  [
    'an incomplete profile, though files came',
    { user: { profile_completed: false }, incomingRoute: 'files' },
    '/profile-setup',
  ],
  ['first use, though a notification was tapped', { onboarded: false, pushRoute: 'push' }, '/onboarding'],
  ['shared files and a notification', { incomingRoute: 'files', pushRoute: 'push' }, 'files'],
  ['a notification', { pushRoute: 'push' }, 'push'],
  ['a notification, though a new version came', { pushRoute: 'push', resumedRoute: 'page' }, 'push'],
  ['the page from before a new version', { resumedRoute: 'page' }, 'page'],
  ['shared files still being copied', { incomingRoute: undefined, pushRoute: 'push' }, null],
])('%s', (_, facts, target) => expect(launchTarget({ ...ready, ...facts })).toBe(target));
