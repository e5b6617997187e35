import { Redirect } from 'expo-router';
import { type ReactNode, useRef } from 'react';
import type { User } from '@/api/session/session';
import { useAuth } from './AuthProvider';

type SignedInPageProps = {
  returnTo?: string;
  children: (user: User) => ReactNode;
};

export function SignedInPage({ returnTo, children }: SignedInPageProps) {
  const { user, initializing } = useAuth();
  const wasSignedIn = useRef(false);
  if (user) {
    wasSignedIn.current = true;
    return children(user);
  }
  // No redirect after a sign-out: the navigator already leaves this page.
  if (initializing || wasSignedIn.current) return null;
  return <Redirect href={{ pathname: '/login', params: returnTo ? { returnTo } : {} }} />;
}
