import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import { fetchConnectorCatalog } from './connectors/connectorCatalog';
import { connectorListKey } from './connectors/connectorRecords';

const FRESH_MS = 300_000;

/** The user's own list of skills, with how many there are of each category. */
export const skillListQuery = (ownerId: string) =>
  queryOptions({
    queryKey: ['skills', ownerId] as const,
    queryFn: ({ signal }) => api.listSkills({}, { ownerId, signal }),
    staleTime: FRESH_MS,
  });

export const skillQuery = (ownerId: string, skillId: string) =>
  queryOptions({
    queryKey: ['skill', ownerId, skillId] as const,
    queryFn: ({ signal }) => api.getSkill(skillId, { ownerId, signal }),
  });

export const skillSearchQuery = (ownerId: string, text: string) =>
  queryOptions({
    queryKey: ['skills-search', ownerId, text] as const,
    queryFn: ({ signal }) => api.searchSkills(text, { ownerId, signal }),
    staleTime: 60_000,
    gcTime: FRESH_MS,
  });

/** Every connector, with its logo. */
export const connectorListQuery = (ownerId: string) =>
  queryOptions({
    queryKey: connectorListKey(ownerId),
    queryFn: ({ client, signal }) => fetchConnectorCatalog(client, ownerId, signal),
    staleTime: FRESH_MS,
  });
