import { hashKey, type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';

/** Loads the data again whenever the user returns to the page. */
export function useRefetchOnFocus(queryKey: QueryKey) {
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
