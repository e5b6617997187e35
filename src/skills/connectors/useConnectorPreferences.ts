import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { api } from '@/api/api';
import { useIsPageCurrent } from '@/auth/useIsPageCurrent';
import { optimistic } from '@/cache/optimistic';
import { appState } from '@/platform/system/appState';
import {
  type ConnectorCatalog,
  type ConnectorPlatform,
  connectorDetailKey,
  connectorListKey,
} from '@/skills/records/connectorRecords';
import { recordEdit } from '@/skills/records/listEdits';
import { useOneAtATime } from '@/ui/controls/useOneAtATime';

type Preference = { id: string; favorited: boolean };

export async function setConnectorFavorite(
  client: QueryClient,
  ownerId: string,
  { id, favorited }: Preference,
): Promise<void> {
  const withFavorite = (connector: ConnectorPlatform) =>
    connector.id === id ? { ...connector, favorited } : connector;
  await optimistic(
    client,
    [
      recordEdit<ConnectorCatalog>(connectorListKey(ownerId), (catalog) => ({
        ...catalog,
        platforms: catalog.platforms?.map(withFavorite),
      })),
      recordEdit(connectorDetailKey(ownerId, id), withFavorite),
    ],
    async () => {
      const answer = await api.favoriteSocialPlatform(id, favorited, { ownerId });
      if (!answer.ok || answer.favorited !== favorited) throw new Error('Source preference not saved');
    },
  );
}

/** Marks connectors as favorites. After a failure, `retry` repeats the last change. */
export function useConnectorPreferences(ownerId: string) {
  const client = useQueryClient();
  const [failedChange, setFailedChange] = useState<Preference | null>(null);
  const { run } = useOneAtATime();
  const isPageCurrent = useIsPageCurrent(ownerId);
  useEffect(
    () =>
      appState.subscribe((phase) => {
        if (phase !== 'active' || !isPageCurrent()) return;
        client.invalidateQueries({ queryKey: connectorListKey(ownerId), exact: true }).catch(() => {});
        client.invalidateQueries({ queryKey: ['connector', ownerId] }).catch(() => {});
      }),
    [client, ownerId, isPageCurrent],
  );

  async function save(id: string, favorited: boolean): Promise<boolean> {
    if (!isPageCurrent()) return false;
    const isSaved = await run(async () => {
      setFailedChange(null);
      try {
        await setConnectorFavorite(client, ownerId, { id, favorited });
        return true;
      } catch {
        if (isPageCurrent()) setFailedChange({ id, favorited });
        return false;
      }
    });
    return isSaved === true;
  }

  return {
    /** The change that could not be saved, or null. */
    failed: failedChange,
    save,
    retry: async () => (failedChange ? save(failedChange.id, failedChange.favorited) : false),
  };
}
