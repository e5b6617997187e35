import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

/** Small apps that the user has made. */
export const myAppsQuery = queryOptions({ queryKey: ['my-apps'], queryFn: api.listMyApps });
