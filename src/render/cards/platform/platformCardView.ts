/*
 * Turns the loosely typed fields of a search result into the texts, addresses and sizes that its
 * card shows. `platformFacts` comes first: it normalises the fields and chooses the card's form,
 * and the other views take its result so that they agree on kind, platform and target. Absent
 * values become "" throughout, which lets callers test and join them without checks for null.
 */
import { fillPlaceholders } from '@/i18n/fillPlaceholders';
import { formatNumber } from '@/i18n/numbers';
import { siteIconUrl } from '@/render/citations/favicons';
import {
  hostOf,
  type PlatformCard,
  type PlatformCardItem,
  platformCoords,
  platformItemTarget,
  platformValue,
  platformWord,
  playableLink,
} from './platformCard';
import type { PlatformCopy } from './platformCopy';

type PlatformForm = 'action' | 'property' | 'flight' | 'profile' | 'compact' | 'text' | 'standard';

const OWN_LAYOUTS = ['action', 'property', 'flight'] as const;
const COMPACT_KINDS = ['product', 'place', 'listing'];
const KNOWN_KINDS = ['web', 'image', 'video', ...COMPACT_KINDS];
/**
 * Accepts both the full-width and the ASCII colon, with an optional space after it.
 */
const CHINESE_HANDLE = /^小红书号[：:] ?/;

/** What a result's card shows, apart from what only one form of card needs. */
export type PlatformFacts = ReturnType<typeof platformFacts>;

/**
 * `videoFailed` drops the video before anything else is derived, so the form can change with it. A
 * web result with a video and no picture is hidden as "standard"; after the failure it counts as
 * text only and becomes a "text" card.
 */
export function platformFacts(item: PlatformCardItem, meta: PlatformCard, videoFailed = false) {
  const kind = platformWord(meta.kind);
  const platformId = platformWord(meta.platform_id);
  const layout = platformWord(item.layout);
  const platform = platformValue(meta.platform);
  const image = platformValue(item.image);
  const video = videoFailed ? '' : playableLink(item);
  const target = platformItemTarget(item, kind);
  // `find` rather than `includes`, because it returns the value with its narrow type, which `form`
  // can then use directly.
  const ownLayout = OWN_LAYOUTS.find((one) => one === layout);

  const isCompact = COMPACT_KINDS.includes(kind) || layout === 'repository';
  // Weibo's posts have a picture, its trending topics don't.
  const isTrendingTopic = platformId === 'weibo' && !image;
  // Trending topics and results from zhihu are text even if another rule would give them a cover.
  // Others must lack picture and video, and be neither compact nor of a layout with its own card.
  const textOnly =
    isTrendingTopic ||
    platformId === 'zhihu' ||
    (!image && !video && kind !== 'image' && kind !== 'video' && !isCompact && !ownLayout);
  const isProfile = platformWord(item.result_kind) === 'user';
  // The first match wins: a flight stays a flight even if the result is a user, and a user among
  // products is a profile, not compact. `textOnly` is kept apart from the form, because
  // `standaloneWidth` makes a profile without a picture narrower.
  const form: PlatformForm =
    ownLayout ?? (isProfile ? 'profile' : isCompact ? 'compact' : textOnly ? 'text' : 'standard');

  return {
    form,
    textOnly,
    kind,
    platformId,
    layout,
    platform,
    image,
    video,
    target,
    isTrendingTopic,
    /** From an ordinary website, not from a platform such as YouTube. */
    isOrdinarySite: kind === 'web' && (platformId === 'web' || layout === 'today_source'),
    /** Without a picture, the cover shows a globe. */
    isWebPage: kind === 'web' || platformId === 'web' || platformId === 'news',
    /** A cover of 16:9; other covers are upright. */
    isWide: kind === 'web' || kind === 'video' || video !== '',
    title: platformValue(item.title) || platformValue(item.source) || platform || target,
    snippet: platformValue(item.snippet),
    /** False for results that have too little to show, and for those of search engines ("serp"). */
    isShown:
      target !== '' &&
      !platformId.startsWith('serp_') &&
      (image !== '' || textOnly || (kind !== 'web' && kind !== 'image')),
  };
}

/**
 * Widths for a card that stands alone. The order matters: a form with its own layout is settled
 * before the image kind, and the narrow text-only profile (252) before the ordinary one (300).
 */
export function standaloneWidth({ form, kind, isWide, textOnly }: PlatformFacts): number {
  if (form === 'flight') return 520;
  if (form === 'action' || form === 'property') return 380;
  if (form === 'text' || (form === 'profile' && textOnly)) return 252;
  if (form === 'profile') return 300;
  if (kind === 'image') return 208;
  return isWide || form === 'compact' ? 286 : 190;
}

export const coverRatio = ({ kind, isWide }: PlatformFacts): number =>
  kind === 'image' ? 4 / 3 : isWide ? 16 / 9 : 3 / 4;

/** Small or elongated pictures are usually logos and banners. */
export const isCoverSize = (width: number, height: number): boolean =>
  !width || !height || (width >= 200 && height >= 120 && width / height <= 3.2 && height / width <= 2.2);

/** Views and downloads come as numbers, other statistics as finished text. */
export function statsText(item: PlatformCardItem, copy: PlatformCopy): string {
  const stats = platformValue(item.stats);
  const kind = platformWord(item.stats_kind);
  const unit = kind === 'views' ? copy.views : kind === 'downloads' ? copy.downloads : '';
  if (!stats || !unit) return stats;
  // "12,000" loses its comma and is formatted again as 12000. Text such as "1.2万" isn't a number
  // for `Number`, so it is kept as it came and only gets the unit.
  const count = Number(stats.replaceAll(',', ''));
  return `${Number.isFinite(count) ? formatNumber(count) : stats} ${unit}`;
}

/**
 * Matches statistics that already say what they count, such as "3.4k likes"; the footer leaves
 * those out.
 */
const NAMES_COUNTS = /[赞评藏转]|like|comment|view|share/i;

export function bodyText(item: PlatformCardItem, facts: PlatformFacts, copy: PlatformCopy): string {
  // An existing snippet ends the search for a text: it is shown, or for an ordinary website
  // withheld, but never replaced by the heat.
  if (facts.snippet) return facts.isOrdinarySite ? '' : facts.snippet;
  // "热980" becomes "980", because the sentence it is put into supplies its own wording.
  const heat = platformValue(item.stats).replace(/^热/, '');
  return facts.isTrendingTopic && heat ? fillPlaceholders(copy.heat, [heat]) : '';
}

export type PlatformFooterView = {
  name: string;
  stats: string;
  authorUrl: string;
  authorImage: string;
};

export function footerView(
  item: PlatformCardItem,
  { form, isTrendingTopic, snippet, isOrdinarySite, platform, platformId }: PlatformFacts,
  copy: PlatformCopy,
): PlatformFooterView {
  const source = platformValue(item.source);
  // An ordinary website isn't named after the platform, so without a source its name stays empty.
  const site = isOrdinarySite ? source : source || platform;
  const namesCounts = NAMES_COUNTS.test(platformValue(item.stats));
  // A trending topic without a snippet already shows its heat as body text, and a profile shows
  // its statistics in `profileView`, so the footer would repeat them.
  const hidesStats = form === 'profile' || namesCounts || (isTrendingTopic && !snippet);
  return {
    name: platformValue(item.author) || (form === 'profile' && platformId === 'xiaohongshu' ? '' : site),
    stats: hidesStats ? '' : statsText(item, copy),
    authorUrl: platformValue(item.author_url),
    authorImage: platformValue(item.author_image),
  };
}

export function faviconOf(item: PlatformCardItem, { kind, target }: PlatformFacts): string {
  const favicon = platformValue(item.favicon);
  const host = hostOf(target);
  // A favicon sent with the result wins. Without a host or with an unlisted kind, the result is
  // "", so no icon address is built from the target.
  if (favicon || !host || !KNOWN_KINDS.includes(kind)) return favicon;
  return siteIconUrl(host);
}

const joinParts = (parts: readonly string[], separator = ' · ') => parts.filter(Boolean).join(separator);

export function compactView(item: PlatformCardItem, { kind, snippet, layout }: PlatformFacts) {
  // Coordinates replace the snippet only for places that have none. Five decimals are always
  // written: 22.28 and 114.16 give "22.28000, 114.16000".
  const coords = kind === 'place' ? platformCoords(item) : null;
  return {
    badge: platformValue(item.badge),
    price: platformValue(item.price),
    oldPrice: platformValue(item.old_price),
    duration: platformValue(item.duration),
    rating: joinParts([platformValue(item.rating), platformValue(item.reviews)]),
    snippet: snippet || (coords?.map((part) => part.toFixed(5)).join(', ') ?? ''),
    train: layout === 'train',
  };
}

export function profileView(
  item: PlatformCardItem,
  { platformId, snippet }: PlatformFacts,
  copy: PlatformCopy,
) {
  const handle = platformValue(item.handle);
  // The prefix is removed before comparing, so "小红书号: mira" counts as a repetition of the handle
  // "mira" and is left out of `about`. The check for an empty handle keeps an empty snippet from
  // counting as a match.
  const repeatsHandle = handle !== '' && snippet.replace(CHINESE_HANDLE, '') === handle;
  return {
    verified: item.verified === true || item.verified === 1,
    handle: handle && `${platformId === 'xiaohongshu' ? copy.handle : '@'}${handle}`,
    about: joinParts([platformValue(item.stats), repeatsHandle ? '' : snippet]),
  };
}

/**
 * Cuts the clock time out of the text instead of parsing a date, which would convert it to the
 * device's time zone. "2025-03-01T08:05:00" gives "08:05"; text without such a part is returned
 * unchanged.
 */
function clockOf(time: string): string {
  const [, hours, minutes] = /[T ](\d{2}):(\d{2})/.exec(time) ?? [];
  return hours ? `${hours}:${minutes}` : time;
}

// English in every language, as airlines write it.
const stopsText = (stops: number) => (stops === 0 ? 'Nonstop' : `${stops} ${stops === 1 ? 'stop' : 'stops'}`);

export function flightView(item: PlatformCardItem, { target }: PlatformFacts) {
  const flight = item.flight ?? {};
  // Every field has a fallback, so an endpoint without a time shows its airport code in that
  // place, and one without a city shows the airport's name.
  const airport = (endpoint: typeof flight.departure) => {
    const code = platformValue(endpoint?.id);
    return {
      code,
      place: platformValue(endpoint?.city) || platformValue(endpoint?.name),
      time: clockOf(platformValue(endpoint?.time)) || code,
    };
  };
  const [from, to] = [airport(flight.departure), airport(flight.arrival)];
  // NaN stands for "unknown" and gives no text, while a real 0 gives "Nonstop". The text "1" is
  // converted and gives "1 stop".
  const stops = flight.stops === undefined ? Number.NaN : Number(flight.stops);
  return {
    from,
    to,
    route: joinParts([from.place, to.place], ' → '),
    duration: platformValue(flight.duration) || platformValue(item.duration),
    price: platformValue(flight.price) || platformValue(item.price),
    stops: Number.isFinite(stops) ? stopsText(stops) : '',
    booking: platformValue(flight.url) || target,
  };
}
