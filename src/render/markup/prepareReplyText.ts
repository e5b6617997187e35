import { cardKindOf, isCardTag, isHiddenTag } from './cardKinds';
import { parseMaps } from './cardTags';
import { citationLinks, citationNodeId, isCitationArtifactId } from './citationLinks';
import { cleanReplyText, withoutReferences, withoutRepeatedImages } from './cleanReplyText';
import { sanitizeFinanceDisplayContent } from './financeLinks';
import { finishedLength } from './finishedPart';
import { platformPlaceholder, SetAside, withoutForeignPlaceholders } from './placeholders';
import { healQelMarkers, isPlainTag, jsonBody, replaceBlocks, type TagBlock, tagBlocks } from './replyMarkup';

type QuotaNotice = { kind: 'storage'; message: string };

type PreparedText = {
  /** The message after repairs, with its tags. The cards are read from this text. */
  source: string;
  cardIds: readonly string[];
  citationIds: readonly string[];
  quotaNotice: QuotaNotice | null;
  hasCards: boolean;
  /**
   * The text to show is `finished + rest`. `finished` stays the same string over many updates of a growing
   * reply, so that a long text isn't concatenated for each new word.
   */
  finished: string;
  rest: string;
};

export const displayText = ({ finished, rest }: PreparedText): string => finished + rest;

type Options = { variant?: 'assistant' | 'user'; live?: boolean };

const isBlock = (name: string) => isHiddenTag(name) || isPlainTag(name);

const HALF_MARKER =
  /<!--(?:(?!-->).)*$|<\/?(?:q|qe|qel[^<>]*|note_\w*)$|[ \t]*\[(?:db:[0-9a-f-]*|image id=[^\]]*|TOOL_[^\]]*|图表[\s\d]*)$/i;

const LONGEST_HALF = 300;

function withoutHalfMarker(text: string): string {
  const end = Math.max(text.lastIndexOf('\n') + 1, text.length - LONGEST_HALF);
  return text.slice(0, end) + text.slice(end).replace(HALF_MARKER, '');
}

function quotaNoticeIn(text: string): QuotaNotice | null {
  if (!text.includes('<qelquota>')) return null;
  const [first] = tagBlocks(text, (name) => name === 'qelquota');
  const notice = jsonBody(first?.body ?? null);
  if (notice?.kind !== 'storage') return null;
  return { kind: 'storage', message: typeof notice.message === 'string' ? notice.message : '' };
}

type Piece = Omit<PreparedText, 'finished' | 'rest'> & { display: string };

function preparePiece(piece: string, before: PreparedText, live: boolean): Piece {
  const source = sanitizeFinanceDisplayContent(healQelMarkers(withoutForeignPlaceholders(piece)));
  const cardIds: string[] = [];
  const citationIds: string[] = [];
  let hasCards = false;
  const aside = new SetAside();
  const shown = live ? withoutHalfMarker(source) : source;

  const placeholderOf = ({ name, body, start, end }: TagBlock) => {
    if (body === null) return '';
    hasCards ||= isCardTag(name);
    if (name === 'qelciteg') {
      citationIds.push(citationNodeId(body));
      return aside.put(shown.slice(start, end), 'QELCITE');
    }
    const id = name === 'qelplatform' && jsonBody(body)?.id;
    if (typeof id !== 'string' || !isCitationArtifactId(id)) return '';
    cardIds.push(id);
    return platformPlaceholder(before.cardIds.length + cardIds.length - 1);
  };
  const text = replaceBlocks(shown, isHiddenTag, { live, replace: placeholderOf });
  return {
    source,
    cardIds,
    citationIds: citationIds.filter(Boolean),
    hasCards,
    quotaNotice: quotaNoticeIn(source),
    display: citationLinks(cleanReplyText(text, { aside, live })),
  };
}

/** The prepared first part of a growing reply, which later text can't change. */
type Beginning = PreparedText & { raw: string; endsInGap: boolean };

const NOTHING: PreparedText = {
  source: '',
  cardIds: [],
  citationIds: [],
  hasCards: false,
  quotaNotice: null,
  finished: '',
  rest: '',
};
const NO_BEGINNING: Beginning = { ...NOTHING, raw: '', endsInGap: true };

function withPiece(beginning: Beginning, raw: string, live: boolean): Omit<Beginning, 'raw'> {
  const piece = preparePiece(raw, beginning, live);
  // A removed tag at the start of a piece leaves blank lines, which would add up with those above.
  const display = beginning.endsInGap ? piece.display.replace(/^\n+/, '') : piece.display;
  return {
    source: beginning.source + piece.source,
    cardIds: piece.cardIds.length ? [...beginning.cardIds, ...piece.cardIds] : beginning.cardIds,
    citationIds: piece.citationIds.length
      ? [...new Set([...beginning.citationIds, ...piece.citationIds])]
      : beginning.citationIds,
    hasCards: beginning.hasCards || piece.hasCards,
    quotaNotice: beginning.quotaNotice ?? piece.quotaNotice,
    finished: beginning.finished,
    rest: beginning.rest + display,
    endsInGap: display ? display.endsWith('\n\n') : beginning.endsInGap,
  };
}

const PAGE = 2000;

/** The finished beginnings of this many replies are kept, the newest first. */
const KEPT_BEGINNINGS = 8;
let beginnings: readonly Beginning[] = [];

function beginningOf(content: string): Beginning {
  // `slice` with `===` is ten times faster here than `startsWith`.
  const known = beginnings.find(({ raw }) => content.slice(0, raw.length) === raw) ?? NO_BEGINNING;
  const more = finishedLength(content.slice(known.raw.length), isBlock);
  if (!more) return known;
  const raw = content.slice(0, known.raw.length + more);
  const longer = { ...withPiece(known, raw.slice(known.raw.length), false), raw };
  if (longer.rest.length > PAGE) {
    longer.finished += longer.rest;
    longer.rest = '';
  }
  beginnings = [longer, ...beginnings.filter((other) => other !== known)].slice(0, KEPT_BEGINNINGS);
  return longer;
}

function prepareReply(content: string, live: boolean): PreparedText {
  const beginning = beginningOf(content);
  const prepared = withPiece(beginning, content.slice(beginning.raw.length), live);
  if (!prepared.quotaNotice?.message) return prepared;
  // The notice is shown as a card. Its message is removed from the text, where it appears in its cleaned
  // form.
  const message = cleanReplyText(prepared.quotaNotice.message).trim();
  return { ...prepared, finished: '', rest: displayText(prepared).replace(message, '') };
}

const LOCATION_LABELS = ['位置：', '位置:', 'Location: '];

const ONLY_ID = /^\s*\{\s*"id"\s*:\s*"[\da-f-]{36}"\s*\}\s*$/i;

/**
 * Only tags that a card shows, and mere references, are hidden. If all tags were, a message could contain
 * words that the assistant reads but people don't see.
 */
const isSeenElsewhere = ({ name, body }: TagBlock) =>
  body !== null && (cardKindOf(name)?.typed || name === 'qelapp' || ONLY_ID.test(body));

function prepareUserText(content: string): PreparedText {
  const source = healQelMarkers(content);
  const withoutBlocks = replaceBlocks(source, isHiddenTag, {
    replace: (block) => (isSeenElsewhere(block) ? '' : null),
  });
  const typed = withoutReferences(withoutBlocks);
  const place = parseMaps(source)[0]?.name?.trim();
  const isOnlyPlace = place && LOCATION_LABELS.some((label) => typed.trim() === label + place);
  return { ...NOTHING, source, hasCards: typed !== source, rest: isOnlyPlace ? '' : typed };
}

const KEPT_TEXTS = 200;
const kept = { assistant: new Map<string, PreparedText>(), user: new Map<string, PreparedText>() };

/**
 * Separates a message into the text to show and the tags of its cards. In a reply, the tags become placeholders,
 * `cleanReplyText` repairs the markdown, and citations become links. While a reply grows, its finished beginning isn't
 * prepared again.
 */
export function prepareReplyText(
  content: string,
  { variant = 'assistant', live = false }: Options = {},
): PreparedText {
  const texts = kept[variant];
  const known = live ? undefined : texts.get(content);
  if (known) return known;

  const prepared =
    variant === 'user' ? prepareUserText(content) : prepareReply(withoutRepeatedImages(content), live);
  if (!live) texts.set(content, prepared);
  for (const [oldest] of texts) {
    if (texts.size <= KEPT_TEXTS) break;
    texts.delete(oldest);
  }
  return prepared;
}
