import { hashKey, type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';

/**
 * Reads a record again whenever its page gets the focus. The cached record stays on screen until the answer
 * is there.
 */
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
