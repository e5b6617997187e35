import { Redirect } from 'expo-router';
import { type ReactNode, useRef } from 'react';
import type { User } from '@/api/session/session';
import { useAuth } from './AuthProvider';

type SignedInPageProps = {
  /** Where signing in leads back to; else to the start. */
  returnTo?: string;
  children: (user: User) => ReactNode;
};

/** A page of the account. Opened by a link, it sends those who aren't signed in to do so first. */
export function SignedInPage({ returnTo, children }: SignedInPageProps) {
  const { user, initializing } = useAuth();
  const wasSignedIn = useRef(false);
  if (user) {
    wasSignedIn.current = true;
    return children(user);
  }
  // After a sign-out the navigator knows where to go.
  if (initializing || wasSignedIn.current) return null;
  return <Redirect href={{ pathname: '/login', params: returnTo ? { returnTo } : {} }} />;
}
