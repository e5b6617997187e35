import { hashKey, type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';

/** Reads a record again whenever its page comes to the front. What is known of it stays on screen meanwhile. */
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
