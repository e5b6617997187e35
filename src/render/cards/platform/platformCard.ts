import type { PlatformCard, PlatformCardItem } from '@/api/endpoints/chat/replySources';
import { opensNativeApp } from '@/render/links/platformLinks';

export type { PlatformCard, PlatformCardItem } from '@/api/endpoints/chat/replySources';

/** A search result and the card that contains it, which names the platform. */
export type PlatformEntry = { readonly item: PlatformCardItem; readonly meta: PlatformCard };

export const platformEntries = (card: PlatformCard): PlatformEntry[] =>
  (card.items ?? []).flatMap((item) => (item ? [{ item, meta: card }] : []));

/** The server sends some texts as numbers. */
export function platformValue(value: unknown): string {
  if (typeof value === 'number') return Number.isFinite(value) ? String(value) : '';
  return typeof value === 'string' ? value.trim() : '';
}

/** For fields with fixed values such as "video", which are compared in lower case. */
export const platformWord = (value: unknown) => platformValue(value).toLowerCase();

const coordinate = (value: unknown) => (platformValue(value) ? Number(value) : Number.NaN);

export function platformCoords({ lat, lng }: PlatformCardItem): readonly [lat: number, lng: number] | null {
  const coords = [coordinate(lat), coordinate(lng)] as const;
  return coords.every(Number.isFinite) ? coords : null;
}

export function platformItemTarget(item: PlatformCardItem, kind: unknown): string {
  const url = platformValue(item.url);
  const coords = platformWord(kind) === 'place' ? platformCoords(item) : null;
  if (url || !coords) return url;
  return `https://www.google.com/maps/search/?api=1&query=${encodeURIComponent(coords.join(','))}`;
}

export const hostOf = (address: string) => /^https?:\/\/([^/:?#]+)/i.exec(address)?.[1]?.toLowerCase() ?? '';

export const isYouTube = (platformId: string, address: string) =>
  platformId === 'youtube' || /(?:^|\.)(?:youtube\.com|youtu\.be)$/.test(hostOf(address));

/** What `openPlatformUrl` needs to open a result in its platform's app. */
export const platformHint = (item: PlatformCardItem, meta: PlatformCard) => ({
  platformId: platformValue(meta.platform_id),
  id: platformValue(item.id),
  video: Boolean(item.vid),
  resultKind: platformValue(item.result_kind),
});

const LAYOUTS_WITHOUT_SOURCE = ['action', 'property', 'flight', 'repository'];

export const playableLink = (item: PlatformCardItem) =>
  item.media_type === 'video' && hostOf(platformValue(item.media_url)) ? platformValue(item.media_url) : '';

/** Whether a press shows the result among the reply's sources. Other results open their app or website. */
export function isSourcePlatformCard(
  item: PlatformCardItem | null | undefined,
  meta: PlatformCard | null | undefined,
): boolean {
  if (!item || !meta || platformWord(meta.kind) !== 'web') return false;
  const url = platformValue(item.url);
  return (
    hostOf(url) !== '' &&
    !LAYOUTS_WITHOUT_SOURCE.includes(platformWord(item.layout)) &&
    platformWord(item.result_kind) !== 'user' &&
    !playableLink(item) &&
    !isYouTube(platformWord(meta.platform_id), url) &&
    !opensNativeApp(url, platformHint(item, meta))
  );
}

export function platformRelativeLuminance(color: unknown): number | undefined {
  const hex = /^#([0-9a-f]{6})$/i.exec(platformValue(color))?.[1];
  if (!hex) return undefined;
  const channel = (offset: number) => {
    const part = Number.parseInt(hex.slice(offset, offset + 2), 16) / 255;
    return part <= 0.03928 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
  };
  return 0.2126 * channel(0) + 0.7152 * channel(2) + 0.0722 * channel(4);
}

const MIN_CONTRAST = 2;

/**
 * `fill` colours tiles. `accent` colours text: the brand's colour, or `ink` if the brand's has too little
 * contrast.
 */
export function platformColors(meta: PlatformCard, ink: string, surface: string) {
  const fill = platformValue(meta.color) || ink;
  const [fillLuminance, surfaceLuminance] = [
    platformRelativeLuminance(fill),
    platformRelativeLuminance(surface),
  ];
  if (fillLuminance === undefined) return { fill, accent: ink };
  const contrast =
    surfaceLuminance === undefined
      ? Infinity
      : (Math.max(fillLuminance, surfaceLuminance) + 0.05) /
        (Math.min(fillLuminance, surfaceLuminance) + 0.05);
  return { fill, accent: contrast >= MIN_CONTRAST ? fill : ink };
}
