import { path, withQuery } from '@/api/request/callPaths';
import { get } from '@/api/request/calls';
import { firstCharacters, lastCharacters } from '@/lib/cutText';
import { isRecord } from '@/lib/isRecord';
import { anything, either, list, number, orNull, type Read, record, text } from '@/lib/readers';

const QUOTE_MS = 12_000;
const LONGEST_CLAIM = 300;
const LONGEST_CONTEXT = 500;

const citationSource = record(
  { url: text },
  { name: text, title: text, snippet: text, date: text, author: text, image: text, stats: text },
);
export type CitationSource = Read<typeof citationSource>;
/** Citations refer to sources by index, so an unreadable source becomes null instead of being dropped. */
const citationArtifact = record({}, { sources: list(orNull(citationSource)) });
export type CitationArtifact = Read<typeof citationArtifact>;

const value = either(text, number);
const flightEnd = record({}, { time: value, city: value, name: value, id: value });

const platformCardItem = record(
  {},
  {
    id: value,
    url: value,
    title: value,
    source: value,
    snippet: value,
    date: value,
    image: value,
    favicon: value,
    author: value,
    author_id: value,
    author_url: value,
    author_image: value,
    handle: value,
    verified: anything,
    badge: value,
    price: value,
    old_price: value,
    rating: value,
    reviews: value,
    duration: value,
    stats: value,
    stats_kind: value,
    media_type: value,
    media_url: value,
    vid: anything,
    lat: value,
    lng: value,
    result_kind: value,
    layout: value,
    action: record(
      {},
      {
        type: value,
        provider: value,
        capability: value,
        pickup: value,
        destination: value,
        message: value,
        query: value,
        copy_text: value,
        native_url: value,
        web_url: value,
      },
    ),
    property: record(
      {},
      {
        saleable_area: value,
        gross_area: value,
        price_per_sqft: value,
        rooms: value,
        floor: value,
        direction: value,
        building_age: value,
        district: value,
        address: value,
        agent_name: value,
        agent_phone: value,
        vr_url: value,
      },
    ),
    flight: record(
      {},
      {
        departure: flightEnd,
        arrival: flightEnd,
        duration: value,
        price: value,
        stops: value,
        url: value,
      },
    ),
  },
);
export type PlatformCardItem = Read<typeof platformCardItem>;

export const platformCard = record(
  {},
  {
    /** "web", "image", "video", "product", "place" or "listing". */
    kind: value,
    platform: value,
    platform_id: value,
    color: value,
    mono: value,
    logo: record({}, { vb: text, body: text }),
    items: list(orNull(platformCardItem)),
  },
);
export type PlatformCard = Read<typeof platformCard>;

export type CitationQuote = ReturnType<typeof citationQuoteFrom>;

export function citationQuoteFrom(answer: unknown) {
  const part = (name: string) => (isRecord(answer) && text(answer[name])) || '';
  return {
    date: part('date'),
    description: part('description'),
    before: part('before'),
    quote: part('quote'),
    after: part('after'),
  };
}

const place = (index: number) => Math.max(0, Math.floor(index));

type Signal = { signal?: AbortSignal | null };

const quote = async (address: string, { signal }: Signal) =>
  citationQuoteFrom(await get(address, anything, { signal, timeoutMs: QUOTE_MS }));

export const replySourceCalls = {
  structuredChart: (artifactId: string) => get(path`/charts/${artifactId}`, anything),
  structuredChartRender: (artifactId: string, theme: 'light' | 'dark') =>
    get(withQuery(path`/charts/${artifactId}/render`, { theme }), anything),
  platformCard: (artifactId: string) =>
    get(withQuery(path`/platform/cards/${artifactId}`, { image_quality: 2, card_view: 3 }), platformCard),
  citationArtifact: (artifactId: string) => get(path`/citations/${artifactId}`, citationArtifact),
  citationQuote: (artifactId: string, index: number, claim: string, options: Signal = {}) => {
    const query = { i: place(index), claim: firstCharacters(claim, LONGEST_CLAIM) };
    return quote(withQuery(path`/citations/${artifactId}/quote`, query), options);
  },
  platformCardQuote: (artifactId: string, index: number, context: string, options: Signal = {}) => {
    const query = { i: place(index), context: lastCharacters(context, LONGEST_CONTEXT) };
    return quote(withQuery(path`/platform/cards/${artifactId}/quote`, query), options);
  },
};
