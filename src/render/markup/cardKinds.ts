import type { CardName } from '@/api/records/cardNames';
import { type Fields, isRecord } from '@/lib/isRecord';
import type { IconName } from '@/ui/icons/Ionicons';
import { parseBotCards } from './botTags';
import { parseApps, parseBuild, parseCalendars, parseDeck, parseMaps, parseSkills } from './cardTags';
import { parseStructuredChartMarkers } from './chartMarkers';

/** What stands for a card in search results, for screen readers and in shared pictures. */
type CardSign = { name: CardName; glyph: IconName };

type CardKind = CardSign & {
  tags: readonly string[];
  parse: (message: string) => readonly unknown[];
  /** Whether users' own messages show these cards, too. */
  inUserMessages: boolean;
  /** The card's own title, by which search finds it. */
  titleOf?: (body: Fields) => unknown;
};

/**
 * The cards below a message, without their views: `ReplyCards.tsx` has a view for each, in the order of their
 * display.
 */
const CARD_KINDS = {
  decks: {
    tags: ['qeldeck'],
    parse(message) {
      const deck = parseDeck(message);
      return deck ? [deck] : [];
    },
    inUserMessages: true,
    name: 'deck',
    glyph: 'easel-outline',
  },
  charts: {
    tags: ['qelviz'],
    parse: parseStructuredChartMarkers,
    inUserMessages: false,
    name: 'chart',
    glyph: 'bar-chart-outline',
  },
  maps: {
    tags: ['qelmap'],
    parse: parseMaps,
    inUserMessages: true,
    name: 'map',
    glyph: 'map-outline',
  },
  apps: {
    tags: ['qelapp'],
    parse: parseApps,
    inUserMessages: false,
    name: 'app',
    glyph: 'browsers-outline',
  },
  skills: {
    tags: ['qelskill'],
    parse: parseSkills,
    inUserMessages: false,
    name: 'skill',
    glyph: 'sparkles-outline',
  },
  bots: {
    tags: ['qelbot', 'qelbotgroup'],
    parse: parseBotCards,
    inUserMessages: false,
    name: 'assistant',
    glyph: 'chatbubble-outline',
  },
  builds: {
    tags: ['qelbuild'],
    parse: parseBuild,
    inUserMessages: true,
    name: 'app',
    glyph: 'browsers-outline',
  },
  calendars: {
    tags: ['qelcalendar'],
    parse: parseCalendars,
    inUserMessages: true,
    name: 'event',
    glyph: 'calendar-outline',
    titleOf: ({ event }) => isRecord(event) && event.title,
  },
} satisfies Record<string, CardKind>;

type CardKinds = typeof CARD_KINDS;
export type CardList = keyof CardKinds;
export type ReplyCardLists = { [List in CardList]: ReturnType<CardKinds[List]['parse']> };

export function replyCards(message: string, variant: 'assistant' | 'user'): ReplyCardLists {
  const lists = Object.entries(CARD_KINDS).map(([list, { parse, inUserMessages }]) => [
    list,
    variant === 'assistant' || inUserMessages ? parse(message) : [],
  ]);
  return Object.fromEntries(lists) as ReplyCardLists;
}

const kindsByTag: ReadonlyMap<string, CardKind> = new Map(
  Object.values(CARD_KINDS).flatMap((kind: CardKind) => kind.tags.map((tag) => [tag, kind] as const)),
);

export const cardKindOf = (tag: string): CardKind | undefined => kindsByTag.get(tag);

/** Tags of rooms and of earlier versions, which have no card below a reply. */
const signsWithoutCard = new Map<string, CardSign>([
  ['qelchart', { name: 'marketChart', glyph: 'trending-up-outline' }],
  ['qelstructuredchart', CARD_KINDS.charts],
  ['qelvisualization', CARD_KINDS.charts],
  ['qelloc', { name: 'place', glyph: 'location-outline' }],
  ['qelvoice', { name: 'voice', glyph: 'mic-outline' }],
]);

export const cardSignOf = (tag: string): CardSign | undefined => cardKindOf(tag) ?? signsWithoutCard.get(tag);

/** Whether a message with this tag may have cards, below its text or within it. */
export const isCardTag = (tag: string) => kindsByTag.has(tag) || tag === 'qelplatform';

/** These tags are read elsewhere, like citations, or not at all. */
const OTHER_HIDDEN_TAGS: readonly string[] = ['qelciteg', 'qelsearch', 'qelquota', 'qelchart', 'qelagent'];

/** Tags that are removed from the text of a message. */
export const isHiddenTag = (tag: string) => isCardTag(tag) || OTHER_HIDDEN_TAGS.includes(tag);
