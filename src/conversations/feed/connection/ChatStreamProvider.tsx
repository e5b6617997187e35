import { useQueryClient } from '@tanstack/react-query';
import { type ReactNode, useEffect } from 'react';
import { followAccount } from './followAccount';

/** Follows the replies of the signed-in account, on this device and on others. */
export function ChatStreamProvider({ userId, children }: { userId: string | null; children: ReactNode }) {
  const queries = useQueryClient();
  useEffect(() => followAccount(userId, queries), [userId, queries]);
  return children;
}
