import { useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { computerStateQuery, editRegisteredComputers } from '../computerQueries';
import { useViewerVisible } from '../live-frame/useViewerVisible';

const POLL_MS = 5000;

/** Polls all computers of the account. Also updates the list that the computer pickers show. */
export function useComputerState(ownerId: string, pollMs = POLL_MS) {
  const query = useQuery({
    ...computerStateQuery(ownerId),
    enabled: useViewerVisible(),
    refetchInterval: ({ state }) => (state.status === 'error' ? POLL_MS : pollMs),
  });
  const devices = query.data?.devices;
  useEffect(() => {
    if (devices) editRegisteredComputers({ devices });
  }, [devices]);
  return query;
}
