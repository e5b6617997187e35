import { type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback, useRef } from 'react';

/** Reads a record again whenever its page comes to the front. What is known of it stays on screen meanwhile. */
export function useFreshOnFocus(queryKey: QueryKey) {
  const client = useQueryClient();
  const key = useRef(queryKey);
  key.current = queryKey;
  useFocusEffect(
    useCallback(() => {
      client
        .invalidateQueries({ queryKey: key.current, exact: true }, { cancelRefetch: false })
        .catch(() => {});
    }, [client]),
  );
}
