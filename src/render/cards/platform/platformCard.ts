import type { PlatformCard, PlatformCardItem } from '@/api/endpoints/chat/replySources';
import { opensNativeApp } from '@/render/links/platformLinks';

export type { PlatformCard, PlatformCardItem } from '@/api/endpoints/chat/replySources';

export type PlatformEntry = { readonly item: PlatformCardItem; readonly meta: PlatformCard };

export const platformEntries = (card: PlatformCard): PlatformEntry[] =>
  (card.items ?? []).flatMap((item) => (item ? [{ item, meta: card }] : []));

/** The field as text; "" when it is missing. */
export function platformValue(value: unknown): string {
  if (typeof value === 'number') return Number.isFinite(value) ? String(value) : '';
  return typeof value === 'string' ? value.trim() : '';
}

/** For fields with fixed values such as "video", which are compared in lower case. */
export const platformWord = (value: unknown) => platformValue(value).toLowerCase();

const coordinate = (value: unknown) => (platformValue(value) ? Number(value) : Number.NaN);

export function platformCoords({ lat, lng }: PlatformCardItem): readonly [lat: number, lng: number] | null {
  const place = [coordinate(lat), coordinate(lng)] as const;
  return place.every(Number.isFinite) ? place : null;
}

/** URL that a press on a result opens. A result without one isn't shown. */
export function platformItemTarget(item: PlatformCardItem, kind: unknown): string {
  const url = platformValue(item.url);
  const coords = platformWord(kind) === 'place' ? platformCoords(item) : null;
  if (url || !coords) return url;
  return `https://www.google.com/maps/search/?api=1&query=${encodeURIComponent(coords.join(','))}`;
}

/** The host of a web address; "" for anything else. */
export const hostOf = (address: string) => /^https?:\/\/([^/:?#]+)/i.exec(address)?.[1]?.toLowerCase() ?? '';

export const isYouTube = (platformId: string, address: string) =>
  platformId === 'youtube' || /(?:^|\.)(?:youtube\.com|youtu\.be)$/.test(hostOf(address));

/** Helps the link opener find the result in the platform's own app. */
export const platformHint = (item: PlatformCardItem, meta: PlatformCard) => ({
  platformId: platformValue(meta.platform_id),
  id: platformValue(item.id),
  video: Boolean(item.vid),
  resultKind: platformValue(item.result_kind),
});

const OWN_FORMS = ['action', 'property', 'flight', 'repository'];

export const playableLink = (item: PlatformCardItem) =>
  item.media_type === 'video' && hostOf(platformValue(item.media_url)) ? platformValue(item.media_url) : '';

/** Whether a result is a web page that the reply cites: it is shown as a source instead of leaving the app. */
export function isSourcePlatformCard(
  item: PlatformCardItem | null | undefined,
  meta: PlatformCard | null | undefined,
): boolean {
  if (!item || !meta || platformWord(meta.kind) !== 'web') return false;
  const url = platformValue(item.url);
  return (
    hostOf(url) !== '' &&
    !OWN_FORMS.includes(platformWord(item.layout)) &&
    platformWord(item.result_kind) !== 'user' &&
    !playableLink(item) &&
    !isYouTube(platformWord(meta.platform_id), url) &&
    !opensNativeApp(url, platformHint(item, meta))
  );
}

/** From 0 to 1; undefined unless the colour is written as #rrggbb. */
export function platformRelativeLuminance(colour: unknown): number | undefined {
  const hex = /^#([0-9a-f]{6})$/i.exec(platformValue(colour))?.[1];
  if (!hex) return undefined;
  const light = (at: number) => {
    const part = Number.parseInt(hex.slice(at, at + 2), 16) / 255;
    return part <= 0.03928 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
  };
  return 0.2126 * light(0) + 0.7152 * light(2) + 0.0722 * light(4);
}

const LEAST_CONTRAST = 2;

/** `fill`: the brand's colour, for tiles. `accent`: the same colour for texts, if it is visible on the surface. */
export function platformColours(meta: PlatformCard, ink: string, surface: string) {
  const fill = platformValue(meta.color) || ink;
  const [own, below] = [platformRelativeLuminance(fill), platformRelativeLuminance(surface)];
  if (own === undefined) return { fill, accent: ink };
  const contrast =
    below === undefined ? Infinity : (Math.max(own, below) + 0.05) / (Math.min(own, below) + 0.05);
  return { fill, accent: contrast >= LEAST_CONTRAST ? fill : ink };
}
