import { type LaunchFacts, launchTarget } from './launchTarget';

const ready: LaunchFacts = {
  initializing: false,
  user: { profile_completed: true },
  onboarded: true,
  pushed: null,
  incoming: null,
  resumed: null,
  fallback: 'new chat',
};

test.each<[string, Partial<LaunchFacts>, string | null]>([
  ['nothing wanted', {}, 'new chat'],
  ['the session is still being read', { initializing: true, user: null }, null],
  ['signed out, whatever else is unknown', { user: null, onboarded: undefined }, '/login'],
  ['an account that never said if its profile is complete', { user: {} }, 'new chat'],
  [
    'an incomplete profile, though files came',
    { user: { profile_completed: false }, incoming: 'files' },
    '/profile-setup',
  ],
  ['first use, though a notification was tapped', { onboarded: false, pushed: 'push' }, '/onboarding'],
  ['shared files and a notification', { incoming: 'files', pushed: 'push' }, 'files'],
  ['a notification', { pushed: 'push' }, 'push'],
  ['a notification, though a new version came', { pushed: 'push', resumed: 'page' }, 'push'],
  ['the page from before a new version', { resumed: 'page' }, 'page'],
  ['shared files still being copied', { incoming: undefined, pushed: 'push' }, null],
])('%s', (_, facts, target) => expect(launchTarget({ ...ready, ...facts })).toBe(target));
