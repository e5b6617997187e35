/*
 * Invalidates one query whenever the screen gains focus, matching the hash of the whole key so
 * that longer keys stay untouched, and lets a running fetch finish.
 */
import { hashKey, type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';

export function useFreshOnFocus(queryKey: QueryKey) {
  const client = useQueryClient();
  const hash = hashKey(queryKey);
  useFocusEffect(
    useCallback(() => {
      client
        .invalidateQueries({ predicate: ({ queryHash }) => queryHash === hash }, { cancelRefetch: false })
        .catch(() => {});
    }, [client, hash]),
  );
}
