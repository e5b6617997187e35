import type { Route } from '@/navigation/openRoutes';

/** `undefined` means not known yet; `null` means no such route. */
export type LaunchFacts = {
  initializing: boolean;
  user: { profile_completed?: boolean | null } | null;
  onboarded: boolean | undefined;
  /** From the notification whose tap opened the app. */
  pushRoute: Route | null | undefined;
  /** The chat for files and texts that another app shares. */
  incomingRoute: Route | null | undefined;
  /** The page that was open before an update or a sign-in. */
  resumedRoute: Route | null | undefined;
  fallbackRoute: Route;
};

export function launchTarget({
  initializing,
  user,
  onboarded,
  pushRoute,
  incomingRoute,
  resumedRoute,
  fallbackRoute,
}: LaunchFacts): Route | null {
  if (initializing) return null;
  if (!user) return '/login';
  if (onboarded === undefined || pushRoute === undefined || incomingRoute === undefined) return null;
  if (resumedRoute === undefined) return null;
  if (user.profile_completed === false) return '/profile-setup';
  if (!onboarded) return '/onboarding';
  return incomingRoute ?? pushRoute ?? resumedRoute ?? fallbackRoute;
}
