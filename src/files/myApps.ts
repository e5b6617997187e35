import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

/** Shared by all screens. */
export const myAppsQuery = queryOptions({ queryKey: ['my-apps'], queryFn: api.listMyApps });
