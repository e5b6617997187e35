import { useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { computerStateQuery, editRegisteredComputers } from '../computerQueries';
import { useViewerVisible } from '../live-frame/useViewerVisible';

const READ_AGAIN_MS = 5000;

/** How the computers of an account are now, as long as somebody looks. The pickers get to know it, too. */
export function useComputerState(ownerId: string, readAgainMs = READ_AGAIN_MS) {
  const query = useQuery({
    ...computerStateQuery(ownerId),
    enabled: useViewerVisible(),
    refetchInterval: ({ state }) => (state.status === 'error' ? READ_AGAIN_MS : readAgainMs),
  });
  const devices = query.data?.devices;
  useEffect(() => {
    if (devices) editRegisteredComputers({ devices });
  }, [devices]);
  return query;
}
