import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

/** The one list of the user's own apps that every screen shares. */
export const myAppsQuery = queryOptions({ queryKey: ['my-apps'], queryFn: api.listMyApps });
