import { parseBotCards } from './markup/botTags';
import {
  type CardList,
  parseApps,
  parseBuild,
  parseCalendars,
  parseDeck,
  parseMaps,
  parseSkills,
} from './markup/cardTags';
import { parseStructuredChartMarkers } from './markup/chartMarkers';

export function replyCards(source: string, variant: 'assistant' | 'user') {
  const isReply = variant === 'assistant';
  const deck = parseDeck(source);
  return {
    decks: deck ? [deck] : [],
    charts: isReply ? parseStructuredChartMarkers(source) : [],
    maps: parseMaps(source),
    apps: isReply ? parseApps(source) : [],
    skills: isReply ? parseSkills(source) : [],
    bots: isReply ? parseBotCards(source) : [],
    builds: parseBuild(source),
    calendars: parseCalendars(source),
  } satisfies Record<CardList, readonly unknown[]>;
}

export type ReplyCardLists = ReturnType<typeof replyCards>;
