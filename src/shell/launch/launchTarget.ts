import type { Route } from '@/navigation/openRoutes';

/** What a launch waits for. `undefined`: not known yet; a route of `null`: none came. */
export type LaunchFacts = {
  initializing: boolean;
  user: { profile_completed?: boolean | null } | null;
  onboarded: boolean | undefined;
  /** Of the notification whose tap opened the app. */
  pushed: Route | null | undefined;
  /** Of the chat that takes files and texts shared into the app. */
  incoming: Route | null | undefined;
  /** Of the page that a new version of the app has interrupted. */
  resumed: Route | null | undefined;
  /** Where nothing else is wanted. */
  fallback: Route;
};

/** The first screen, or null while something it depends on isn't known. */
export function launchTarget({
  initializing,
  user,
  onboarded,
  pushed,
  incoming,
  resumed,
  fallback,
}: LaunchFacts): Route | null {
  if (initializing) return null;
  if (!user) return '/login';
  if (onboarded === undefined || pushed === undefined || incoming === undefined) return null;
  if (resumed === undefined) return null;
  if (user.profile_completed === false) return '/profile-setup';
  if (!onboarded) return '/onboarding';
  return incoming ?? pushed ?? resumed ?? fallback;
}
