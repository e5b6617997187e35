import { withQuery } from '@/api/request/callPaths';
import type { ContentLanguage } from '@/i18n/languages';
import { type MapBody, placeOf } from '@/render/markup/cardTags';

const AMAP_LINKS = 'https://uri.amap.com';
const AMAP_PICTURES = 'https://restapi.amap.com';
const GOOGLE_EMBED = 'https://maps.google.com/maps';
const GOOGLE_LINKS = 'https://www.google.com/maps';
const APP_NAME = 'duriv';

export type MapPlace = {
  /** Name, address or coordinates. Of a route, where it ends. */
  target: string;
  /** Where a route starts; empty if only a place is shown. */
  origin: string;
  name: string;
  point: { lat: number; lng: number } | null;
  mode: string;
};

const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value);

export function mapPlace(body: MapBody): MapPlace | null {
  const textOf = (value: string | null | undefined) => value?.trim() ?? '';
  const { lat, lng } = body;
  const point = isNumber(lat) && isNumber(lng) ? { lat, lng } : null;
  const target = placeOf(body) || (point ? `${point.lat},${point.lng}` : '');
  if (!target) return null;
  const destination = textOf(body.to) || textOf(body.destination);
  return {
    target,
    origin: textOf(body.from) || textOf(body.origin),
    name: textOf(body.name) || destination || textOf(body.q),
    point,
    mode: textOf(body.mode).toLowerCase(),
  };
}

/** AMap is the map service for mainland China. `callnative` opens its app if it is installed. */
export function amapLink({ target, point }: MapPlace, label: string): string {
  if (!point) return withQuery(`${AMAP_LINKS}/search`, { keyword: target, src: APP_NAME, callnative: 1 });
  const position = `${point.lng},${point.lat}`;
  return withQuery(`${AMAP_LINKS}/marker`, { position, name: label, src: APP_NAME, callnative: 1 });
}

export function amapPicture({ point }: MapPlace, key: string | null | undefined, size: string): string {
  if (!point || !key) return '';
  const location = `${point.lng},${point.lat}`;
  return withQuery(`${AMAP_PICTURES}/v3/staticmap`, {
    location,
    zoom: 15,
    size,
    scale: 2,
    markers: `mid,,A:${location}`,
    key,
  });
}

const GOOGLE_TRAVEL_MODES: ReadonlyMap<string, string> = new Map([
  ['driving', 'd'],
  ['car', 'd'],
  ['transit', 'r'],
  ['walking', 'w'],
  ['walk', 'w'],
  ['bicycling', 'b'],
  ['bike', 'b'],
]);

export function googleMapPage({ target, origin, mode }: MapPlace, language: ContentLanguage): string {
  const hl = language === 'en' ? 'en' : 'zh-CN';
  return origin
    ? withQuery(GOOGLE_EMBED, {
        saddr: origin,
        daddr: target,
        dirflg: GOOGLE_TRAVEL_MODES.get(mode),
        hl,
        output: 'embed',
      })
    : withQuery(GOOGLE_EMBED, { q: target, hl, z: 15, output: 'embed' });
}

export const googleLink = ({ target, origin }: MapPlace): string =>
  origin
    ? withQuery(`${GOOGLE_LINKS}/dir/`, { api: 1, destination: target, origin })
    : withQuery(`${GOOGLE_LINKS}/search/`, { api: 1, query: target });

const isGoogle = (host: string) => host === 'google.com' || host.endsWith('.google.com');

/** The embedded map may open Google's pages only; the top frame may not navigate. */
export function mayMapOpen(address: string, isTopFrame: boolean): boolean {
  const [, host = ''] = /^https:\/\/([^/?#:@]+)(?=[/?#]|$)/i.exec(address) ?? [];
  return !isTopFrame && isGoogle(host.toLowerCase());
}
