import { memoize } from '@/lib/memoize';
import type { AppShareView, AppTile, MyApp } from './workRecords';

/** "…/view/TOKEN?a=1" becomes "…/view/TOKEN/PAGE?a=1&v=KEY". */
export function appViewUrl(address: string, { key, page }: AppShareView): string {
  if (!address || !key) return address;
  const [path = '', ...rest] = address.split('?');
  const query = [...rest, `v=${encodeURIComponent(key)}`].filter(Boolean).join('&');
  return `${page ? `${path.replace(/\/$/, '')}/${page}` : path}?${query}`;
}

/** Owners see a tile for each view that others see; the owner's own view opens from within the app. */
const tilesOf = memoize((app: MyApp): readonly AppTile[] => {
  const views = app.share_views ?? [];
  const publicViews = views.filter(({ role }) => role !== 'owner');
  if (!publicViews.length || views.length === 1) return [app];
  return publicViews.map((view) => ({
    ...app,
    app_url: appViewUrl(app.app_url ?? '', view),
    view_key: view.key,
    ...(publicViews.length > 1 && {
      title: view.label || app.title,
      view_label: view.label,
      repo_title: app.title,
    }),
  }));
});

export const expandOwnedAppTiles = (apps: readonly MyApp[]): AppTile[] => apps.flatMap(tilesOf);
