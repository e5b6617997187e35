/** `hit`: the text is highlighted, because it backs the claim. */
export type QuoteSegment = { text: string; hit: boolean };

const STOP_WORDS = new Set(
  `a about after all also an and any are as at be been before but by can could do for from had has have he her
  his how if in into is it its more most no not of on one or other our over per said says she so some such than
  that the their them then they this to two up via was we were what when which who will with would you your`.split(
    /\s+/,
  ),
);
const CJK_RUN = /[\u3040-\u30ff\u3400-\u4dbf\u4e00-\u9fff\uac00-\ud7af\uf900-\ufaff]{2,}/g;
const WORD = /[a-z0-9]+(?:\.\d+)?/g;

/** Turns "1,250" into "1250". */
const withoutThousands = (text: string) => text.replace(/(?<=\d),(?=\d{3}(?!\d))/g, '');

/** The words of a text with their weight: long numbers weigh most, pairs of CJK characters least. */
function tokensOf(text: string): ReadonlyMap<string, number> {
  const lower = withoutThousands(text.toLowerCase());
  const tokens = new Map<string, number>();
  for (const [run] of lower.matchAll(CJK_RUN))
    for (let index = 0; index + 1 < run.length; index++) tokens.set(run.slice(index, index + 2), 1);
  for (const [word] of lower.matchAll(WORD)) {
    if (STOP_WORDS.has(word) || /^[a-z]$/.test(word)) continue;
    const stem = word.length > 3 && /[^s]s$/.test(word) ? word.slice(0, -1) : word;
    tokens.set(stem, /^\d{4,}(?:\.\d+)?$/.test(stem) ? 3 : 2);
  }
  return tokens;
}

const claimNumbers = (claim: string) =>
  (withoutThousands(claim).match(/\d+(?:\.\d+)?/g) ?? []).filter(
    (number) => number.replace('.', '').length >= 3,
  );

function holdsNumber(text: string, numbers: readonly string[]): boolean {
  const plain = withoutThousands(text);
  return numbers.some((number) => new RegExp(`(?<![\\d.])${number.replace('.', '\\.')}(?!\\d)`).test(plain));
}

const SENTENCE_END = /[。！？；!?;]+[”’」』"')）]*\s*|\.[”’"')）]*(?:\s+|$)|…+\s*|\n+/g;
const CLAUSE_END = /[，、：]\s*|[,:]\s+/g;

function piecesOf(text: string, separator: RegExp): string[] {
  const pieces: string[] = [];
  let from = 0;
  for (const match of text.matchAll(separator)) {
    const end = match.index + match[0].length;
    pieces.push(text.slice(from, end));
    from = end;
  }
  if (from < text.length) pieces.push(text.slice(from));
  return pieces;
}

/** A run of consecutive pieces: indexes of the first and the last one. */
type Run = { first: number; last: number; score: number };
const MIN_PIECE_SCORE = 2;
const MIN_QUOTE_SCORE = 3;

/** The consecutive pieces that share most words with the claim; among equals, the shortest. */
function bestRun(pieces: readonly string[], maxPieces: number, claim: Claim): Run {
  const scores = pieces.map(claim.score);
  let best: Run & { length: number } = { first: 0, last: 0, score: 0, length: Number.POSITIVE_INFINITY };
  for (let first = 0; first < pieces.length; first++) {
    let score = 0;
    let length = 0;
    for (let last = first; last < Math.min(first + maxPieces, pieces.length); last++) {
      const added = scores[last] ?? 0;
      if (last > first && added < MIN_PIECE_SCORE) break;
      score += added;
      length += pieces[last]?.length ?? 0;
      const isBetter = score > best.score || (score === best.score && length < best.length);
      if (isBetter && claim.accepts(pieces.slice(first, last + 1).join('')))
        best = { first, last, score, length };
    }
  }
  return best;
}

/** `score`: how much a piece has in common with the claim. `accepts`: whether a run has one of its numbers. */
type Claim = { score: (piece: string) => number; accepts: (run: string) => boolean };

function readClaim(claim: string): Claim | null {
  const claimTokens = tokensOf(claim);
  if (!claimTokens.size) return null;
  const numbers = claimNumbers(claim);
  return {
    score: (piece) => {
      let score = 0;
      for (const [token, weight] of tokensOf(piece)) if (claimTokens.has(token)) score += weight;
      return score;
    },
    accepts: (run) => !numbers.length || holdsNumber(run, numbers),
  };
}

const WIDE = /[\u3040-\u9fff\uac00-\ud7af\uf900-\ufaff\uff00-\uffef]/;
const widthOf = (text: string) =>
  Array.from(text).reduce((width, character) => width + (WIDE.test(character) ? 2 : 1), 0);

const MAX_LEAD_LENGTH = 36;

/** Shortens the text before the highlighted one, so that the highlight is in view. */
function shortLead(lead: string): string {
  if (lead.length <= MAX_LEAD_LENGTH) return lead;
  const sentence = piecesOf(lead, SENTENCE_END).pop() ?? '';
  if (sentence.trim() && sentence.length <= MAX_LEAD_LENGTH) return `…${sentence.trimStart()}`;
  const end = Array.from(lead)
    .slice(1 - MAX_LEAD_LENGTH)
    .join('');
  // Without the first word, which may have been cut in two.
  return `…${end.replace(/^(?:\s+|\S{1,12}\s+)/, '')}`;
}

function splitAt(pieces: readonly string[], { first, last }: Run) {
  return {
    before: pieces.slice(0, first).join(''),
    hit: pieces.slice(first, last + 1).join(''),
    after: pieces.slice(last + 1).join(''),
  };
}

/** Highlights the sentences of a source that back a claim, or only some clauses if the sentences are long. */
export function quoteSegments(source: string, claimText: string): QuoteSegment[] {
  const text = source.trim();
  if (!text) return [];
  const unmarked = [{ text, hit: false }];
  const claim = readClaim(claimText);
  if (!claim) return unmarked;

  const sentences = piecesOf(text, SENTENCE_END);
  const run = bestRun(sentences, 2, claim);
  if (run.score < MIN_QUOTE_SCORE) return unmarked;
  let { before, hit, after } = splitAt(sentences, run);

  const [hitWidth, textWidth] = [widthOf(hit), widthOf(text)];
  // A highlight that is long, or covers most of the text, shrinks to the clauses that matter.
  if (hitWidth > 200 || (textWidth > 120 && textWidth * 0.7 < hitWidth)) {
    const clauses = piecesOf(hit, CLAUSE_END);
    const narrower = bestRun(clauses, 3, claim);
    if (narrower.score >= MIN_QUOTE_SCORE) {
      const part = splitAt(clauses, narrower);
      before += part.before;
      after = part.after + after;
      hit = part.hit;
    }
  }

  const quote = hit.trim();
  if (!quote) return unmarked;
  const start = hit.indexOf(quote);
  return [
    { text: shortLead(before + hit.slice(0, start)), hit: false },
    { text: quote, hit: true },
    { text: hit.slice(start + quote.length) + after, hit: false },
  ].filter((segment) => segment.text);
}
