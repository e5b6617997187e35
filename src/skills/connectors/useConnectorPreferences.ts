import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { optimistic } from '@/cache/optimistic';
import { appState } from '@/platform/system/appState';
import {
  type ConnectorCatalog,
  type ConnectorPlatform,
  connectorDetailKey,
  connectorListKey,
} from '@/skills/records/connectorRecords';
import { recordEdit } from '@/skills/records/listEdits';

type Preference = { id: string; favorited: boolean };

/** Shown at once, taken back when the server refuses. */
export async function setConnectorFavorite(
  client: QueryClient,
  ownerId: string,
  { id, favorited }: Preference,
): Promise<void> {
  const marked = (connector: ConnectorPlatform) =>
    connector.id === id ? { ...connector, favorited } : connector;
  await optimistic(
    client,
    [
      recordEdit<ConnectorCatalog>(connectorListKey(ownerId), (catalog) => ({
        ...catalog,
        platforms: catalog.platforms?.map(marked),
      })),
      recordEdit(connectorDetailKey(ownerId, id), marked),
    ],
    async () => {
      const answer = await api.favoriteSocialPlatform(id, favorited, { ownerId });
      if (!answer.ok || answer.favorited !== favorited) throw new Error('Source preference not saved');
    },
  );
}

/** Saves which connectors the user likes best, one at a time. */
export function useConnectorPreferences(ownerId: string) {
  const client = useQueryClient();
  const [failed, setFailed] = useState<Preference | null>(null);
  const running = useRef(false);
  const shown = useRef(true);
  useEffect(() => {
    shown.current = true;
    // Other devices may have changed them meanwhile.
    const stop = appState.subscribe((phase) => {
      if (phase !== 'active' || session.getUserId() !== ownerId) return;
      client.invalidateQueries({ queryKey: connectorListKey(ownerId), exact: true }).catch(() => {});
      client.invalidateQueries({ queryKey: ['connector', ownerId] }).catch(() => {});
    });
    return () => {
      shown.current = false;
      stop();
    };
  }, [client, ownerId]);
  const isCurrent = () => shown.current && session.getUserId() === ownerId;

  async function save(id: string, favorited: boolean): Promise<boolean> {
    if (running.current || !isCurrent()) return false;
    running.current = true;
    setFailed(null);
    try {
      await setConnectorFavorite(client, ownerId, { id, favorited });
      return true;
    } catch {
      if (isCurrent()) setFailed({ id, favorited });
      return false;
    } finally {
      running.current = false;
    }
  }

  return { failed, save, retry: async () => (failed ? save(failed.id, failed.favorited) : false) };
}
