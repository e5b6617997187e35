import { createContext, type ReactNode, useContext, useEffect, useMemo } from 'react';
import { useToast } from '@/ui/notices/useToast';
import {
  applyProfile,
  refreshFromSession,
  restoreAccount,
  setupProfile,
  signIn,
  signInWithEmailCode,
  signInWithGoogle,
  signInWithPhone,
  signOut,
  updateAccountDetails,
  usePublishedAccount,
  watchSessionEnd,
} from './accountSession';
import { deviceNotifications } from './deviceNotifications';

const operations = {
  signIn,
  signInWithPhone,
  signInWithEmailCode,
  signInWithGoogle,
  signOut,
  refreshFromSession,
  updateAccountDetails,
  applyProfile,
  setupProfile,
};

type Auth = typeof operations & ReturnType<typeof usePublishedAccount>;

const AuthContext = createContext<Auth | null>(null);

export function AuthProvider({ children }: { children: ReactNode }) {
  const account = usePublishedAccount();
  const { user } = account;

  const toast = useToast();

  useEffect(() => {
    void restoreAccount();
  }, []);
  useEffect(() => watchSessionEnd(toast.error), [toast]);
  useEffect(() => {
    if (user) deviceNotifications().registerPush();
  }, [user]);

  const auth = useMemo(() => ({ ...operations, ...account }), [account]);
  return <AuthContext value={auth}>{children}</AuthContext>;
}

export function useAuth(): Auth {
  const auth = useContext(AuthContext);
  if (!auth) throw new Error('useAuth must be used within <AuthProvider>');
  return auth;
}
