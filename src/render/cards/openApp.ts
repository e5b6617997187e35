import { api } from '@/api/api';
import { pushPage } from '@/navigation/openRoutes';
import { isSafeApp } from './appSite';

export function openApp({ url, title, id = '' }: { url: string; title: string; id?: string }) {
  if (!isSafeApp(url)) return;
  if (id) api.markWorkOpened('app', id);
  pushPage({ pathname: '/app-run', params: { url, title, ...(id && { appId: id }) } });
}
