import { buildFile, buildStep, type DeckBody, deckBody } from '@/api/records/generatedFiles';
import {
  anything,
  fields,
  flag,
  id,
  list,
  nameText,
  number,
  type Read,
  type Reader,
  record,
  text,
} from '@/lib/readers';
import { jsonBody, tagBlocks } from './replyMarkup';

// `record(required, optional)` reads an object, or gives nothing if a required field is missing.

const mapBody = record(
  {},
  {
    q: text,
    name: text,
    to: text,
    destination: text,
    from: text,
    origin: text,
    lat: number,
    lng: number,
    mode: text,
  },
);
export type MapBody = Read<typeof mapBody>;

const appBody = record(
  { url: text },
  {
    token: text,
    title: nameText,
    id,
    intent: text,
    jobId: id,
  },
);
export type AppBody = Read<typeof appBody>;

const skillBody = record(
  { id },
  { name: nameText, slug: text, description: text, stars: number, repo: text, files: number, added: flag },
);
export type SkillBody = Read<typeof skillBody>;

const calendarEvent = record(
  { id, title: text },
  { start_at: text, end_at: text, all_day: flag, location: text, calendar_color: text },
);
const calendarBody = record({ event: calendarEvent }, { action: text });
export type CalendarBody = Read<typeof calendarBody>;

const buildBody = record(
  { jobId: id },
  {
    /** "file" or "workflow"; anything else is an app. */
    resourceType: text,
    /** "chat": the job changes an existing app or file. */
    kind: text,
    mode: text,
    conversationId: id,
    appId: id,
    title: text,
    url: text,
    token: text,
    /** "done", "failed" or "cancelled"; anything else means running. */
    status: text,
    steps: list(buildStep),
    error: anything,
    turnCost: fields,
    version: number,
    file: buildFile,
    fileId: id,
    fileExt: text,
  },
);
export type BuildBody = Read<typeof buildBody>;

export const isFileBuild = ({ resourceType }: BuildBody) => resourceType === 'file';
export const isChangeByChat = ({ kind }: BuildBody) => kind === 'chat';
/** Whether the job belongs to another chat, which a press on the card opens. */
export const isBuildLink = ({ mode, conversationId }: BuildBody) =>
  mode === 'link' && Boolean(conversationId);

/** Reads all tags of one kind. Those with the same key make one card; a tag with the key null makes none. */
function parseCards<Body>(
  content: string,
  tag: string,
  read: Reader<Body>,
  keyOf: (body: Body) => string | null,
  maxCards = Number.POSITIVE_INFINITY,
): Body[] {
  if (!content.includes(`<${tag}>`)) return [];
  const bodies = new Map<string, Body>();
  for (const block of tagBlocks(content, (name) => name === tag)) {
    const body = read(jsonBody(block.body));
    const key = body === undefined ? null : keyOf(body);
    if (body === undefined || key === null || bodies.has(key)) continue;
    bodies.set(key, body);
    if (bodies.size === maxCards) break;
  }
  return [...bodies.values()];
}

export const placeOf = ({ to, destination, q, name }: MapBody): string =>
  (to || destination || q || name || '').trim();

function mapKey(body: MapBody): string | null {
  const place = placeOf(body);
  const { lat, lng } = body;
  const hasPoint = typeof lat === 'number' && typeof lng === 'number';
  if (!place && !hasPoint) return null;
  return [place, body.from || body.origin || '', lat ?? '', lng ?? ''].join('|');
}

export const parseMaps = (content: string) => parseCards(content, 'qelmap', mapBody, mapKey, 2);

/** An app that is still being built is shown by its build card. */
const appKey = ({ url, token, jobId }: AppBody) => (!url || jobId ? null : token || url);
export const parseApps = (content: string) => parseCards(content, 'qelapp', appBody, appKey, 3);

export const parseSkills = (content: string) =>
  parseCards(content, 'qelskill', skillBody, (body) => body.id, 3);

export const parseCalendars = (content: string) =>
  parseCards(content, 'qelcalendar', calendarBody, ({ action, event }) =>
    event.title.trim() ? `${action ?? ''}:${event.id}` : null,
  );

export const parseBuild = (content: string) =>
  parseCards(content, 'qelbuild', buildBody, (body) => body.jobId);

/** Only the first deck in a text counts, even if it can't be read. */
export function parseDeck(content: string): DeckBody | null {
  if (!content.includes('<qeldeck>')) return null;
  const [first] = tagBlocks(content, (name) => name === 'qeldeck');
  const deck = deckBody(jsonBody(first?.body ?? null));
  return deck && (deck.slides || deck.pptx) ? deck : null;
}
