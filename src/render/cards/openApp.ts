import { router } from 'expo-router';
import { Platform } from 'react-native';
import { api } from '@/api/api';
import { asHref } from '@/navigation/openRoutes';
import { openAddress } from '@/platform/network/openAddress';
import { isMiniAppUrl } from '../links/miniAppLinks';
import { isSafeApp } from './appSite';

/** Runs a small app, and notes it among those used lately. */
export function openApp({ url, title, id = '' }: { url: string; title: string; id?: string }) {
  if (!isSafeApp(url)) return;
  if (id) api.markWorkOpened('app', id);
  // A browser doesn't tell where a page of the web leads on from a frame: only its own window always names the site.
  const isPage = /^https:/i.test(url) && !isMiniAppUrl(url);
  if (Platform.OS === 'web' && isPage) return void openAddress(url);
  router.push(asHref({ pathname: '/app-run', params: { url, title, ...(id && { appId: id }) } }));
}
