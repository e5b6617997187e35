/*
 * Follows the account's events while mounted, starting over when the user or query client changes,
 * and renders its children unchanged.
 */
import { useQueryClient } from '@tanstack/react-query';
import { type ReactNode, useEffect } from 'react';
import { followAccount } from './followAccount';

export function ChatStreamProvider({ userId, children }: { userId: string | null; children: ReactNode }) {
  const queries = useQueryClient();
  useEffect(() => followAccount(userId, queries), [userId, queries]);
  return children;
}
