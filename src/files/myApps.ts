import { queryOptions } from '@tanstack/react-query';
import { api } from '@/api/api';

export const myAppsQuery = queryOptions({ queryKey: ['my-apps'], queryFn: api.listMyApps });
