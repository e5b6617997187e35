import { memoize } from '@/lib/memoize';
import type { AppShareView, AppTile, MyApp } from './workRecords';

export function appViewUrl(address: string, { key, page }: AppShareView): string {
  if (!address || !key) return address;
  const [path = '', ...rest] = address.split('?');
  const query = [...rest, `v=${encodeURIComponent(key)}`].filter(Boolean).join('&');
  return `${page ? `${path.replace(/\/$/, '')}/${page}` : path}?${query}`;
}

const tilesOf = memoize((app: MyApp): readonly AppTile[] => {
  const views = app.share_views ?? [];
  const forOthers = views.filter(({ role }) => role !== 'owner');
  if (!forOthers.length || views.length === 1) return [app];
  return forOthers.map((view) => ({
    ...app,
    app_url: appViewUrl(app.app_url ?? '', view),
    view_key: view.key,
    ...(forOthers.length > 1 && {
      title: view.label || app.title,
      view_label: view.label,
      repo_title: app.title,
    }),
  }));
});

export const expandOwnedAppTiles = (apps: readonly MyApp[]): AppTile[] => apps.flatMap(tilesOf);
