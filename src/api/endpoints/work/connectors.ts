/*
 * Lists the connector platforms and their endpoints, shows stored examples, and runs test calls. A
 * caller can load the catalog without logos and then fetch these by the catalog's `logo_rev`.
 * Examples and test calls take another path than the rest: they are requested as text, so that
 * long ids can be put in quotes before the JSON is parsed.
 */
import { path, withQuery } from '@/api/request/callPaths';
import { type CallOptions, get, post, put, SHORT_TIMEOUT_MS } from '@/api/request/calls';
import { retryOnce } from '@/api/request/lostAnswers';
import { parseJson } from '@/lib/parseJson';
import {
  anything,
  either,
  flag,
  id,
  list,
  mapOf,
  number,
  type Read,
  type Reader,
  record,
  text,
} from '@/lib/readers';

const TEST_CALL_TIMEOUT_MS = 90_000;

/**
 * `enum` may mix texts and numbers, so a chosen value should be sent back in the type it came in.
 */
const param = record(
  { name: text },
  {
    type: text,
    required: flag,
    sample: anything,
    enum: list(either(text, number)),
    description_zh: text,
    description_en: text,
  },
);
export type ConnectorParam = Read<typeof param>;

const endpoint = record(
  { id },
  {
    title: text,
    title_en: text,
    description_zh: text,
    description_en: text,
    method: text,
    /** False for actions that open another app on the phone. */
    testable: flag,
    params: list(param),
    has_example: flag,
    credits: number,
  },
);
export type ConnectorEndpoint = Read<typeof endpoint>;

/** `vb` is the view box of an SVG, `body` its inner markup. */
const logo = record({}, { vb: text, body: text });

const platform = record(
  { id },
  {
    name_zh: text,
    name_tw: text,
    name_en: text,
    tagline_zh: text,
    tagline_tw: text,
    tagline_en: text,
    kind: text,
    label_zh: text,
    label_tw: text,
    label_en: text,
    group: text,
    popular: flag,
    color: text,
    /** Letters that are shown if there is no logo. */
    mono: text,
    logo,
    favorited: flag,
    connected: flag,
    api_endpoints: list(endpoint),
  },
);
export type ConnectorPlatform = Read<typeof platform>;

/** `logo_rev` identifies the set of logos, which is loaded separately. */
const catalog = record({}, { platforms: list(platform), logo_rev: text });
export type ConnectorCatalog = Read<typeof catalog>;

const logos = record({}, { rev: text, logos: mapOf(either(text, logo)) });

/**
 * Shared by stored examples and live calls, so both can be displayed by the same code. `data` is
 * whatever the platform answered.
 */
const answerFields = { status: number, elapsed_ms: number, data: anything };
const example = record({}, { ...answerFields, captured_at: text });
export type ConnectorExample = Read<typeof example>;
const callResult = record({}, { ...answerFields, ok: flag, error: text });
export type ConnectorCallResult = Read<typeof callResult>;

/**
 * The first alternative consumes whole strings, including escaped quotes, so digits inside them
 * are never touched. The second finds integers of 16 or more digits; the checks around it exclude
 * fractions and exponents. So {"id":12345678901234567} becomes {"id":"12345678901234567"}, while
 * 0.12345678901234567 stays a number.
 */
const LONG_IDS = /("[^"\\]*(?:\\.[^"\\]*)*")|(?<![\d.])-?\d{16,}(?![\d.e])/gi;

/** Reads ids of more than 15 digits as text, because JSON.parse would round them. */
const fromTextWithLongIds =
  <T>(read: Reader<T>): Reader<T> =>
  (json) =>
    typeof json === 'string'
      ? read(parseJson(json.replace(LONG_IDS, (id, quoted) => quoted ?? `"${id}"`)))
      : undefined;

export const connectorCalls = {
  getSocialPlatforms: (opts?: CallOptions) => get('/connectors/platforms', catalog, opts),
  // Asks with logos=0 but uses the same reader, so `logo` can't be relied on in the result.
  // getConnectorLogos takes the revision from this answer.
  getSocialPlatformsLite: (opts?: CallOptions) =>
    get(withQuery('/connectors/platforms', { logos: 0 }), catalog, opts),
  getConnectorLogos: (revision: string, opts?: CallOptions) =>
    get(withQuery('/connectors/logos', { rev: revision }), logos, opts),
  getSocialPlatform: (platformId: string, opts?: CallOptions) =>
    get(path`/connectors/platforms/${platformId}`, platform, { ...opts, timeoutMs: SHORT_TIMEOUT_MS }),
  // asText has to stay, and comes after opts so that callers can't undo it. With parsed JSON the
  // long ids would already be rounded, and fromTextWithLongIds returns undefined for anything but
  // a string.
  getSocialPlatformExample: (platformId: string, endpointId: string, opts?: CallOptions) =>
    get(
      withQuery(path`/connectors/platforms/${platformId}/example`, { endpoint: endpointId }),
      fromTextWithLongIds(example),
      { ...opts, asText: true, timeoutMs: SHORT_TIMEOUT_MS },
    ),
  // Waits up to 90 seconds, whatever timeout opts contains. It isn't wrapped in retryOnce, unlike
  // favoriteSocialPlatform, since a repeated call could act twice on the platform.
  callSocialPlatformEndpoint: (
    platformId: string,
    endpointId: string,
    params: Readonly<Record<string, unknown>>,
    opts?: CallOptions,
  ) =>
    post(
      path`/connectors/platforms/${platformId}/call`,
      { endpoint: endpointId, params },
      fromTextWithLongIds(callResult),
      { ...opts, asText: true, timeoutMs: TEST_CALL_TIMEOUT_MS },
    ),
  // Sends the wanted state instead of a toggle, so a second request after a lost answer leaves the
  // same result.
  favoriteSocialPlatform: (platformId: string, favorited: boolean, opts?: CallOptions) =>
    retryOnce(() =>
      put(
        path`/connectors/platforms/${platformId}/favorite`,
        { favorited },
        record({}, { ok: flag, favorited: flag }),
        opts,
      ),
    ),
};
