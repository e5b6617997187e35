import { router } from 'expo-router';
import { api } from '@/api/api';
import { asHref } from '@/navigation/openRoutes';
import { isSafeApp } from './appSite';

export function openApp({ url, title, id = '' }: { url: string; title: string; id?: string }) {
  if (!isSafeApp(url)) return;
  if (id) api.markWorkOpened('app', id);
  router.push(asHref({ pathname: '/app-run', params: { url, title, ...(id && { appId: id }) } }));
}
