import { Redirect } from 'expo-router';
import { type ReactNode, useRef } from 'react';
import type { User } from '@/api/session/session';
import { useAuth } from './AuthProvider';

type SignedInPageProps = {
  /** The page to open after signing in; by default the start page. */
  returnTo?: string;
  children: (user: User) => ReactNode;
};

/** A page that needs an account. Without one, it redirects to the sign-in page. */
export function SignedInPage({ returnTo, children }: SignedInPageProps) {
  const { user, initializing } = useAuth();
  const wasSignedIn = useRef(false);
  if (user) {
    wasSignedIn.current = true;
    return children(user);
  }
  // After a sign-out, the navigator itself leaves this page.
  if (initializing || wasSignedIn.current) return null;
  return <Redirect href={{ pathname: '/login', params: returnTo ? { returnTo } : {} }} />;
}
