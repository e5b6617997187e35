/*
 * Fetches the charts, platform cards, citations and quotes that belong to a chat reply. The types
 * of citations and cards are derived from their readers with `Read`, so a field is added or
 * removed in one place. Both quote calls go through `loadQuote`, which reads the answer with
 * `anything` and leaves it to `citationQuoteFrom` to turn it into five strings. Chart replies are
 * read with `anything` too, but returned as they are, so callers have to check their shape.
 * Nothing is remembered between calls.
 */
import { path, withQuery } from '@/api/request/callPaths';
import { get } from '@/api/request/calls';
import { firstCharacters, lastCharacters } from '@/lib/cutText';
import { isRecord } from '@/lib/isRecord';
import { anything, either, list, number, orNull, type Read, record, text } from '@/lib/readers';

const QUOTE_TIMEOUT_MS = 12_000;
/**
 * Claims and contexts travel in the query string, so this limit and the next one keep the address
 * from growing with the length of the reply.
 */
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

/**
 * Shared by almost all card fields below. A price may arrive as "12" or as 12, so code that
 * compares or formats such a field has to handle both.
 */
const textOrNumber = either(text, number);
const flightStop = record(
  {},
  { time: textOrNumber, city: textOrNumber, name: textOrNumber, id: textOrNumber },
);

const platformCardItem = record(
  {},
  {
    id: textOrNumber,
    url: textOrNumber,
    title: textOrNumber,
    source: textOrNumber,
    snippet: textOrNumber,
    date: textOrNumber,
    image: textOrNumber,
    favicon: textOrNumber,
    author: textOrNumber,
    author_id: textOrNumber,
    author_url: textOrNumber,
    author_image: textOrNumber,
    handle: textOrNumber,
    verified: anything,
    badge: textOrNumber,
    price: textOrNumber,
    old_price: textOrNumber,
    rating: textOrNumber,
    reviews: textOrNumber,
    duration: textOrNumber,
    stats: textOrNumber,
    stats_kind: textOrNumber,
    media_type: textOrNumber,
    media_url: textOrNumber,
    vid: anything,
    lat: textOrNumber,
    lng: textOrNumber,
    result_kind: textOrNumber,
    layout: textOrNumber,
    action: record(
      {},
      {
        type: textOrNumber,
        provider: textOrNumber,
        capability: textOrNumber,
        pickup: textOrNumber,
        destination: textOrNumber,
        message: textOrNumber,
        query: textOrNumber,
        copy_text: textOrNumber,
        native_url: textOrNumber,
        web_url: textOrNumber,
      },
    ),
    property: record(
      {},
      {
        saleable_area: textOrNumber,
        gross_area: textOrNumber,
        price_per_sqft: textOrNumber,
        rooms: textOrNumber,
        floor: textOrNumber,
        direction: textOrNumber,
        building_age: textOrNumber,
        district: textOrNumber,
        address: textOrNumber,
        agent_name: textOrNumber,
        agent_phone: textOrNumber,
        vr_url: textOrNumber,
      },
    ),
    flight: record(
      {},
      {
        departure: flightStop,
        arrival: flightStop,
        duration: textOrNumber,
        price: textOrNumber,
        stops: textOrNumber,
        url: textOrNumber,
      },
    ),
  },
);
export type PlatformCardItem = Read<typeof platformCardItem>;

/**
 * Items are wrapped in `orNull` like the citation sources: an unreadable one leaves a null in the
 * list, and those after it keep their positions.
 */
export const platformCard = record(
  {},
  {
    /** "web", "image", "video", "product", "place" or "listing". */
    kind: textOrNumber,
    platform: textOrNumber,
    platform_id: textOrNumber,
    color: textOrNumber,
    /** The letter that stands for a platform without a logo. */
    mono: textOrNumber,
    /** `vb` is the view box of an SVG, `body` its inner markup. */
    logo: record({}, { vb: text, body: text }),
    items: list(orNull(platformCardItem)),
  },
);
export type PlatformCard = Read<typeof platformCard>;

export type CitationQuote = ReturnType<typeof citationQuoteFrom>;

/**
 * Accepts any value. A field that is missing or not readable as text becomes '', and so do all
 * five if `answer` is not a record: `{ quote: 'x' }` gives `quote` 'x' and four empty strings.
 * Callers therefore need no null checks, but can't tell a missing field from an empty one.
 */
export function citationQuoteFrom(answer: unknown) {
  const textField = (name: string) => (isRecord(answer) && text(answer[name])) || '';
  return {
    date: textField('date'),
    description: textField('description'),
    before: textField('before'),
    quote: textField('quote'),
    after: textField('after'),
  };
}

/**
 * Rounds down and lifts negative numbers to 0: 2.7 becomes 2 and -1 becomes 0. NaN stays NaN, so
 * callers must pass a real number.
 */
const wholeIndex = (index: number) => Math.max(0, Math.floor(index));

type Signal = { signal?: AbortSignal | null };

const loadQuote = async (address: string, { signal }: Signal) =>
  citationQuoteFrom(await get(address, anything, { signal, timeoutMs: QUOTE_TIMEOUT_MS }));

export const replySourceCalls = {
  structuredChart: (artifactId: string) => get(path`/charts/${artifactId}`, anything),
  structuredChartRender: (artifactId: string, theme: 'light' | 'dark') =>
    get(withQuery(path`/charts/${artifactId}/render`, { theme }), anything),
  /** The server expects the same two numbers in every request. */
  platformCard: (artifactId: string) =>
    get(withQuery(path`/platform/cards/${artifactId}`, { image_quality: 2, card_view: 3 }), platformCard),
  citationArtifact: (artifactId: string) => get(path`/citations/${artifactId}`, citationArtifact),
  // A claim that is too long keeps its beginning, while `platformCardQuote` keeps the end of its
  // context.
  citationQuote: (artifactId: string, index: number, claim: string, options: Signal = {}) => {
    const query = { i: wholeIndex(index), claim: firstCharacters(claim, LONGEST_CLAIM) };
    return loadQuote(withQuery(path`/citations/${artifactId}/quote`, query), options);
  },
  platformCardQuote: (artifactId: string, index: number, context: string, options: Signal = {}) => {
    const query = { i: wholeIndex(index), context: lastCharacters(context, LONGEST_CONTEXT) };
    return loadQuote(withQuery(path`/platform/cards/${artifactId}/quote`, query), options);
  },
};
