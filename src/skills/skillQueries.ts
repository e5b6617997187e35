/*
 * Defines how skills and connectors are loaded and cached: key, request and freshness for each
 * kind of record. The keys contain the owner, which keeps the records of different accounts apart.
 * Other modules edit and invalidate these records by the same keys, so a changed key has to be
 * changed there too. The `signal` passed on lets React Query cancel requests that are no longer
 * needed.
 */
import { type QueryClient, queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { Skill } from '@/api/endpoints/work/skills';
import { fetchConnectorCatalog } from './records/connectorCatalog';
import { connectorDetailKey, connectorListKey } from './records/connectorRecords';

const STALE_AFTER_MS = 300_000;

/**
 * The optimistic edit of the own list matches exactly this key, so a longer key would escape it.
 */
export const skillListQuery = (ownerId: string) =>
  queryOptions({
    queryKey: ['skills', ownerId] as const,
    queryFn: ({ signal }) => api.listSkills({}, { ownerId, signal }),
    staleTime: STALE_AFTER_MS,
  });

export const skillQuery = (ownerId: string, skillId: string) =>
  queryOptions({
    queryKey: ['skill', ownerId, skillId] as const,
    queryFn: ({ signal }) => api.getSkill(skillId, { ownerId, signal }),
  });

export const skillFilesQuery = (ownerId: string, skillId: string) =>
  queryOptions({
    queryKey: ['skill-files', ownerId, skillId] as const,
    queryFn: ({ signal }) => api.listSkillFiles(skillId, { ownerId, signal }),
    staleTime: STALE_AFTER_MS,
  });

/**
 * The key extends that of `skillFilesQuery`, so invalidating a skill's file list by prefix also
 * reaches its file contents.
 */
export const skillFileQuery = (ownerId: string, skillId: string, path: string) =>
  queryOptions({
    queryKey: ['skill-files', ownerId, skillId, path] as const,
    queryFn: ({ signal }) => api.readSkillFile(skillId, path, { ownerId, signal }),
    staleTime: STALE_AFTER_MS,
  });

/** Shows a skill from a list at once, while its full record is being loaded. */
export function prefillSkill(client: QueryClient, ownerId: string, skill: Skill) {
  const { queryKey } = skillQuery(ownerId, skill.id);
  // A cached record stays, since it may be fuller than the one from a list. `updatedAt: 0` makes
  // the prefilled one count as long outdated, so opening the skill still loads it.
  if (!client.getQueryData(queryKey)) client.setQueryData(queryKey, skill, { updatedAt: 0 });
}

export const skillSearchQuery = (ownerId: string, text: string) =>
  queryOptions({
    queryKey: ['skills-search', ownerId, text] as const,
    queryFn: ({ signal }) => api.searchSkills(text, { ownerId, signal }),
    staleTime: 60_000,
    gcTime: STALE_AFTER_MS,
  });

export const connectorListQuery = (ownerId: string) =>
  queryOptions({
    queryKey: connectorListKey(ownerId),
    queryFn: ({ client, signal }) => fetchConnectorCatalog(client, ownerId, signal),
    staleTime: STALE_AFTER_MS,
  });

export const connectorQuery = (ownerId: string, connectorId: string) =>
  queryOptions({
    queryKey: connectorDetailKey(ownerId, connectorId),
    queryFn: ({ signal }) => api.getSocialPlatform(connectorId, { ownerId, signal }),
  });

/**
 * One failed attempt is final, and a loaded example stays fresh for an hour.
 */
export const connectorExampleQuery = (ownerId: string, connectorId: string, endpointId: string) =>
  queryOptions({
    queryKey: ['connector-example', ownerId, connectorId, endpointId] as const,
    queryFn: ({ signal }) => api.getSocialPlatformExample(connectorId, endpointId, { ownerId, signal }),
    staleTime: 3_600_000,
    retry: false,
    refetchInterval: false,
  });
