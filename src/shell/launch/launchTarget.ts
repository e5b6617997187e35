import type { Route } from '@/navigation/openRoutes';

/** `undefined` means not known yet; `null` means no such route. */
export type LaunchFacts = {
  initializing: boolean;
  user: { profile_completed?: boolean | null } | null;
  onboarded: boolean | undefined;
  /** From the notification whose tap opened the app. */
  pushed: Route | null | undefined;
  /** The chat for files and texts that another app shares. */
  incoming: Route | null | undefined;
  /** The page that was open before an update or a sign-in. */
  resumed: Route | null | undefined;
  fallback: Route;
};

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
