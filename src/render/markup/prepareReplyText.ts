import { cardKindOf, isCardTag, isHiddenTag } from './cardKinds';
import { parseMaps } from './cardTags';
import { withoutChartComments } from './chartMarkers';
import { citationLinks, citationNodeId, isCitationArtifactId } from './citationLinks';
import { cleanReplyText, withoutReferences, withoutRepeatedImages } from './cleanReplyText';
import { sanitizeFinanceDisplayContent } from './financeLinks';
import { finishedLength } from './finishedPart';
import { ProtectedParts, platformPlaceholder, withoutForeignPlaceholders } from './placeholders';
import {
  healQelMarkers,
  isCommonTag,
  jsonBody,
  replaceBlocks,
  type TagBlock,
  tagBlocks,
} from './replyMarkup';

type QuotaNotice = { kind: 'storage'; message: string };

type PreparedText = {
  /** The message after repairs, with its tags. The cards are read from this text. */
  source: string;
  /** By the number in their placeholder. */
  platformCardIds: readonly string[];
  citationIds: readonly string[];
  quotaNotice: QuotaNotice | null;
  hasCards: boolean;
  /**
   * The text to show is `finished + unfinished`. `finished` stays the same string over many updates of a growing
   * reply, so that a long text isn't concatenated for each new word.
   */
  finished: string;
  unfinished: string;
};

export const displayText = ({ finished, unfinished }: PreparedText): string => finished + unfinished;

type Options = { variant?: 'assistant' | 'user'; live?: boolean };

const isBlock = (name: string) => isHiddenTag(name) || isCommonTag(name);

/** A tag or reference at the end of a growing text, whose last characters haven't arrived yet. */
const HALF_MARKER =
  /<!--(?:(?!-->).)*$|<\/?(?:q|qe|qel[^<>]*|note_\w*)$|[ \t]*\[(?:db:[0-9a-f-]*|image id=[^\]]*|TOOL_[^\]]*|图表[\s\d]*)$/i;

const MAX_HALF_MARKER_LENGTH = 300;

function withoutHalfMarker(text: string): string {
  const end = Math.max(text.lastIndexOf('\n') + 1, text.length - MAX_HALF_MARKER_LENGTH);
  return text.slice(0, end) + text.slice(end).replace(HALF_MARKER, '');
}

function quotaNoticeIn(text: string): QuotaNotice | null {
  if (!text.includes('<qelquota>')) return null;
  const [first] = tagBlocks(text, (name) => name === 'qelquota');
  const notice = jsonBody(first?.body ?? null);
  if (notice?.kind !== 'storage') return null;
  return { kind: 'storage', message: typeof notice.message === 'string' ? notice.message : '' };
}

type PreparedPiece = Omit<PreparedText, 'finished' | 'unfinished'> & { display: string };

/** `firstCard`: the number of platform cards before this piece. */
function preparePiece(piece: string, firstCard: number, live: boolean): PreparedPiece {
  const source = sanitizeFinanceDisplayContent(healQelMarkers(withoutForeignPlaceholders(piece)));
  const platformCardIds: string[] = [];
  const citationIds: string[] = [];
  let hasCards = false;
  const protectedParts = new ProtectedParts();
  const shown = withoutChartComments(live ? withoutHalfMarker(source) : source);

  const placeholderOf = ({ name, body, start, end }: TagBlock) => {
    if (body === null) return '';
    hasCards ||= isCardTag(name);
    if (name === 'qelciteg') {
      citationIds.push(citationNodeId(body));
      return protectedParts.put(shown.slice(start, end), 'QELCITE');
    }
    const id = name === 'qelplatform' && jsonBody(body)?.id;
    if (typeof id !== 'string' || !isCitationArtifactId(id)) return '';
    platformCardIds.push(id);
    return platformPlaceholder(firstCard + platformCardIds.length - 1);
  };
  const text = replaceBlocks(shown, isHiddenTag, { live, replace: placeholderOf });
  return {
    source,
    platformCardIds,
    citationIds: citationIds.filter(Boolean),
    hasCards,
    quotaNotice: quotaNoticeIn(source),
    display: citationLinks(cleanReplyText(text, { protectedParts, live })),
  };
}

/**
 * The prepared first part of a growing reply, which later text can't change. `raw`: the text as it arrived.
 * `endsInGap`: a blank line follows.
 */
type Beginning = PreparedText & { raw: string; endsInGap: boolean };

const NOTHING: PreparedText = {
  source: '',
  platformCardIds: [],
  citationIds: [],
  hasCards: false,
  quotaNotice: null,
  finished: '',
  unfinished: '',
};
const NO_BEGINNING: Beginning = { ...NOTHING, raw: '', endsInGap: true };

function withPiece(beginning: Beginning, raw: string, live: boolean): Omit<Beginning, 'raw'> {
  const piece = preparePiece(raw, beginning.platformCardIds.length, live);
  // A removed tag at the start of a piece leaves blank lines, which would add up with those above.
  const display = beginning.endsInGap ? piece.display.replace(/^\n+/, '') : piece.display;
  return {
    source: beginning.source + piece.source,
    platformCardIds: piece.platformCardIds.length
      ? [...beginning.platformCardIds, ...piece.platformCardIds]
      : beginning.platformCardIds,
    citationIds: piece.citationIds.length
      ? [...new Set([...beginning.citationIds, ...piece.citationIds])]
      : beginning.citationIds,
    hasCards: beginning.hasCards || piece.hasCards,
    quotaNotice: beginning.quotaNotice ?? piece.quotaNotice,
    finished: beginning.finished,
    unfinished: beginning.unfinished + display,
    endsInGap: display ? display.endsWith('\n\n') : beginning.endsInGap,
  };
}

/** `finished` grows in steps of at least this length, because each change of it costs time. */
const FINISHED_CHUNK_LENGTH = 2000;

const MAX_CACHED_BEGINNINGS = 8;
/** The newest is the first. */
let cachedBeginnings: readonly Beginning[] = [];

function beginningOf(content: string): Beginning {
  // `slice` with `===` is ten times faster here than `startsWith`.
  const known = cachedBeginnings.find(({ raw }) => content.slice(0, raw.length) === raw) ?? NO_BEGINNING;
  const addedLength = finishedLength(content.slice(known.raw.length), isBlock);
  if (!addedLength) return known;
  const raw = content.slice(0, known.raw.length + addedLength);
  const beginning = { ...withPiece(known, raw.slice(known.raw.length), false), raw };
  if (beginning.unfinished.length > FINISHED_CHUNK_LENGTH) {
    beginning.finished += beginning.unfinished;
    beginning.unfinished = '';
  }
  const others = cachedBeginnings.filter((other) => other !== known);
  cachedBeginnings = [beginning, ...others].slice(0, MAX_CACHED_BEGINNINGS);
  return beginning;
}

function prepareReply(content: string, live: boolean): PreparedText {
  const beginning = beginningOf(content);
  const prepared = withPiece(beginning, content.slice(beginning.raw.length), live);
  if (!prepared.quotaNotice?.message) return prepared;
  // The notice is shown as a card. Its message is removed from the text, where it appears in its cleaned
  // form.
  const message = cleanReplyText(prepared.quotaNotice.message).trim();
  return { ...prepared, finished: '', unfinished: displayText(prepared).replace(message, '') };
}

const LOCATION_LABELS = ['位置：', '位置:', 'Location: '];

const ID_REFERENCE = /^\s*\{\s*"id"\s*:\s*"[\da-f-]{36}"\s*\}\s*$/i;

/**
 * Whether a tag in a user's message may be hidden, because a card shows its content or because it only holds
 * an id. All other tags stay visible: they could contain words that the assistant reads but people don't see.
 */
const isHiddenInUserText = ({ name, body }: TagBlock) =>
  body !== null && (cardKindOf(name)?.inUserMessages || name === 'qelapp' || ID_REFERENCE.test(body));

function prepareUserText(content: string): PreparedText {
  const source = healQelMarkers(content);
  const withoutBlocks = replaceBlocks(source, isHiddenTag, {
    replace: (block) => (isHiddenInUserText(block) ? '' : null),
  });
  const typed = withoutReferences(withoutBlocks, { typed: true });
  const placeName = parseMaps(source)[0]?.name?.trim();
  const isOnlyPlace = placeName && LOCATION_LABELS.some((label) => typed.trim() === label + placeName);
  return { ...NOTHING, source, hasCards: typed !== source, unfinished: isOnlyPlace ? '' : typed };
}

const MAX_CACHED_TEXTS = 200;
const cachedTexts = { assistant: new Map<string, PreparedText>(), user: new Map<string, PreparedText>() };

/**
 * Separates a message into the text to show and its cards. In a reply, the tags of cards become placeholders,
 * `cleanReplyText` repairs the markdown, and citations become links. While a reply grows, its finished
 * beginning isn't prepared again.
 */
export function prepareReplyText(
  content: string,
  { variant = 'assistant', live = false }: Options = {},
): PreparedText {
  const texts = cachedTexts[variant];
  const known = live ? undefined : texts.get(content);
  if (known) return known;

  const prepared =
    variant === 'user' ? prepareUserText(content) : prepareReply(withoutRepeatedImages(content), live);
  if (!live) texts.set(content, prepared);
  for (const [oldest] of texts) {
    if (texts.size <= MAX_CACHED_TEXTS) break;
    texts.delete(oldest);
  }
  return prepared;
}
