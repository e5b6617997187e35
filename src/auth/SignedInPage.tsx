import { Redirect } from 'expo-router';
import { type ReactNode, useRef } from 'react';
import type { User } from '@/api/session/session';
import { useAuth } from './AuthProvider';

/** A page of the account. Opened by a link, it sends those who aren't signed in to do so first. */
export function SignedInPage({ children }: { children: (user: User) => ReactNode }) {
  const { user, initializing } = useAuth();
  const wasSignedIn = useRef(false);
  if (user) {
    wasSignedIn.current = true;
    return children(user);
  }
  // After a sign-out the navigator knows where to go.
  return initializing || wasSignedIn.current ? null : <Redirect href="/login" />;
}
