import { upperFirst } from '@/lib/upperFirst';
import {
  ADVERBS,
  CUT_WORDS,
  FILLERS,
  FUNCTION_WORDS,
  GERUND_TAKERS,
  IRREGULAR_PARTICIPLES,
  LEAD_SUBORDINATORS,
  LINKING_WORDS,
  MODALS,
  NON_VERBS,
  OPINION_VERBS,
  SUBORDINATE_OPENERS,
} from './headlineWords';
import { anyOf, ignoringCase } from './patterns';
import { wordsOf } from './sentences';
import { baseVerb, gerund, isVerb } from './verbForms';

const FILLER_PREFIX = ignoringCase(`^(?:(?:hmm+|${anyOf(FILLERS)})[,:—–-]?\\s+)+`);
const NOTE_PREFIX = ignoringCase(
  '^(?:(?:also|one|another)\\s+)?' +
    '(?:(?:worth|important\\s+to)\\s+(?:noting|note|mentioning|flagging)|(?:(?:side|quick)\\s+)?note|notably|' +
    'key\\s+point|key\\s+detail|caveat|bottom\\s+line|in\\s+short|edge\\s+case)' +
    '\\s*(?:that\\b)?\\s*[:：,—–-]?\\s+',
);
/** "double check" gets a hyphen, so that it counts as one verb. */
const SPLIT_CHECK = /\b(double|cross|sanity|spot)\s+(check(?:s|ed|ing)?)\b/gi;

export const withoutFillers = (text: string): string => text.replace(FILLER_PREFIX, '');

const withoutPrefixes = (text: string) =>
  withoutFillers(text).replace(NOTE_PREFIX, '').replace(SPLIT_CHECK, '$1-$2');

const hasWholeBrackets = (text: string) => text.split('(').length === text.split(')').length;

/** "If that fails, I'll restore the old file" */
const FIRST_PERSON_CLAUSE = ignoringCase('^([^,]{2,90}),\\s+((?:i|we|let|my)\\b.*)$');
const OPENS_LEAD = ignoringCase(`^${anyOf(SUBORDINATE_OPENERS)}\\b`);
/** "Because the upload fails, the limits must be wrong" */
const SUBORDINATE_LEAD = ignoringCase(`^(${anyOf(LEAD_SUBORDINATORS)}\\b[^,]{3,90}),\\s+(.+)$`);
/** "For the tests I'll use a smaller file" */
const SHORT_LEAD = ignoringCase(
  '^(?:for|on|in|with|to|after|before|once|if|when|regarding)\\s+[^,]{2,40}?\\s+' +
    "((?:i|we)(?:['’](?:d|ll|m)| (?:will|would|should|need|want|can|could|might|plan)\\b).*)$",
);

/** Returns the second half of "Since the file is missing, I need …". */
function mainClause(text: string): string {
  const [, lead = '', firstPersonClause = ''] = FIRST_PERSON_CLAUSE.exec(text) ?? [];
  if (firstPersonClause && hasWholeBrackets(lead) && (OPENS_LEAD.test(lead) || wordsOf(lead).length <= 5)) {
    return withoutFillers(firstPersonClause);
  }
  const [, before = '', main = ''] = SUBORDINATE_LEAD.exec(text) ?? [];
  if (hasWholeBrackets(before) && wordsOf(main).length >= 3) return upperFirst(main);
  return SHORT_LEAD.exec(text)?.[1] ?? text;
}

/** "The upload fails, so I need to check the limits" */
const SO_CLAUSE = /^.{8,}?,?\s+so\s+((?:i|we|let)\b.*)$/i;
const OPINION = ignoringCase(
  `^(?:i|we)\\s+(?:do\\s+)?(?:${anyOf(ADVERBS)}\\s+)*${anyOf(OPINION_VERBS)}\\s+(?:that\\s+)?(.{12,})$`,
);
const APPEARANCE =
  /^(?:this|it|that)\s+(?:looks|seems|sounds|appears|feels)\s+(?:(?:like|as if|as though|that)\b)?\s*(.{15,})$/i;

/** Removes openings like "I think" and "it looks like". */
function withoutOpinion(text: string): string {
  const result = SO_CLAUSE.exec(text)?.[1] ?? '';
  const clause = wordsOf(result).length > 3 ? result : text;
  const opinion = OPINION.exec(clause)?.[1] ?? clause;
  const appearance = APPEARANCE.exec(opinion)?.[1] ?? '';
  return wordsOf(appearance).length >= 4 ? upperFirst(appearance) : opinion;
}

const WE = '(?:i|we)';
const BE = "(?:['’](?:m|re)| am| are)";
// The lookahead with a back reference matches all adverbs at once and prevents backtracking.
const allAdverbs = (group: number) => `(?=((?:${anyOf(ADVERBS)}\\s+)*))\\${group}`;
const VERB = '([a-z-]+)';

type SentenceForm = {
  pattern: RegExp;
  toPhrase: (found: readonly string[]) => string | null;
  isVerbPhrase: boolean;
};

const gerundPhrase = (verb = '', rest = '') => upperFirst(gerund(verb)) + rest;

/** Ways to say what the writer does, each with an example. The first match counts. */
const SENTENCE_FORMS: readonly SentenceForm[] = [
  // "I'm going to check the limits": "Checking the limits"
  {
    pattern: ignoringCase(
      `^${WE}${BE}\\s+${allAdverbs(1)}(?:going to|about to)\\s+${allAdverbs(2)}${VERB}(.*)$`,
    ),
    toPhrase: ([, , , verb, rest]) => gerundPhrase(verb, rest),
    isVerbPhrase: true,
  },
  // "I'm now checking the limits": "Checking the limits"
  {
    pattern: ignoringCase(`^${WE}${BE}\\s+(not\\s+)?${allAdverbs(2)}([a-z-]*ing)\\b(.*)$`),
    toPhrase: ([, not = '', , verb = '', rest]) => upperFirst(`${not && 'not '}${verb.toLowerCase()}`) + rest,
    isVerbPhrase: true,
  },
  // "I should first check the limits": "Checking the limits"
  {
    pattern: ignoringCase(
      `^${WE}(?:['’](?:ll|d)(?:\\s+better)?|\\s+${allAdverbs(1)}${anyOf(MODALS)})\\s+${allAdverbs(2)}` +
        `(?:(?:need|have|want|try|like|get|go|be able) to\\s+)?${allAdverbs(3)}${VERB}(.*)$`,
    ),
    toPhrase: ([, , , , verb = '', rest]) => (/ly$/i.test(verb) ? null : gerundPhrase(verb, rest)),
    isVerbPhrase: true,
  },
  // "Let me check the limits": "Checking the limits"
  {
    pattern: ignoringCase(`^(?:let['’]s|let me|let us)\\s+${allAdverbs(1)}${VERB}(.*)$`),
    toPhrase: ([, , verb, rest]) => gerundPhrase(verb, rest),
    isVerbPhrase: true,
  },
  // "I've already checked the limits": "Checked the limits"
  {
    pattern: ignoringCase(
      `^${WE}(?:['’]ve| have)\\s+${allAdverbs(1)}(?:been\\s+)?` +
        `([a-z-]+(?:ed|en|ing)|${anyOf(IRREGULAR_PARTICIPLES)})\\b(.*)$`,
    ),
    toPhrase: ([, , participle = '', rest]) => upperFirst(participle.toLowerCase()) + rest,
    isVerbPhrase: true,
  },
  // "I checked the limits": "Checking the limits"
  {
    pattern: ignoringCase(`^${WE}\\s+${allAdverbs(1)}${VERB}(.*)$`),
    toPhrase: ([, , word = '', rest]) => (baseVerb(word) ? gerundPhrase(baseVerb(word), rest) : null),
    isVerbPhrase: true,
  },
  // "My plan is to check the limits": "Checking the limits"
  {
    pattern: ignoringCase(`^my (?:plan|goal|idea|next step|approach)(?: is| will be) to\\s+${VERB}(.*)$`),
    toPhrase: ([, verb, rest]) => gerundPhrase(verb, rest),
    isVerbPhrase: true,
  },
  // "We're out of disk space": "Out of disk space"
  {
    pattern: ignoringCase(`^${WE}${BE}\\s+(.*)$`),
    toPhrase: ([, rest = '']) => rest,
    isVerbPhrase: false,
  },
  // "I need the newest limits": "The newest limits"
  {
    pattern: ignoringCase(`^${WE}\\s+${allAdverbs(1)}(?:need|want|have)\\s+(?!to\\b)(.{6,})$`),
    toPhrase: ([, , rest = '']) => rest,
    isVerbPhrase: false,
  },
];

/** "Checking the limits and then update the list" becomes "… and then updating the list". */
const FURTHER_VERBS = new RegExp(
  `(,(?:\\s+(?:and|then|or))?|\\b(?:and|then|or))\\s+((?:${anyOf(ADVERBS)}\\s+)*)([a-z-]+)\\b`,
  'gi',
);

function verbPhrase(text: string): string {
  for (const { pattern, toPhrase, isVerbPhrase } of SENTENCE_FORMS) {
    const found = pattern.exec(text);
    const phrase = found && toPhrase(found);
    if (phrase === null) continue;
    if (!isVerbPhrase) return phrase;
    return phrase.replace(FURTHER_VERBS, (all, joiner: string, adverbs: string, word: string) =>
      isVerb(word) ? `${joiner} ${adverbs}${gerund(word)}` : all,
    );
  }
  return text;
}

const CLAUSE_BREAKS = new RegExp(
  [
    '\\s*[—–]\\s*',
    '\\s+--?\\s+',
    '[;:]\\s',
    '\\s\\(',
    '\\s+and\\s+(?:can|could|will|would|should|might|may)\\b',
    '\\s+(?:since|because)\\s+',
    ',\\s+(?:which|but|though|although|since|because|so that|so|and then|then|while|whereas|with|meaning|' +
      'and (?:i|it|the|this|that|there|we)|(?:and\\s+)?[a-z]+ing)\\b',
  ].join('|'),
  'gi',
);

function withoutFurtherClauses(text: string): string {
  const end = [...text.matchAll(CLAUSE_BREAKS)].find(
    ({ index }) => index >= 12 && wordsOf(text.slice(0, index)).length >= 3,
  );
  return end ? text.slice(0, end.index).replace(/[\s,;]+(?:and|or|but|so|then)$/i, '') : text;
}

const functionWords = new Set(FUNCTION_WORDS);
const gerundTakers = new Set(GERUND_TAKERS);
const linkingWords = new Set(LINKING_WORDS);
const nonVerbs = new Set(NON_VERBS);

/** Shortens "… the list to find what is missing, using the index" before "using". */
function withoutAdditions(text: string): string {
  let words = text.split(' ');
  if (words.length > 12) {
    const comma = words.findIndex((word, index) => index >= 4 && word.endsWith(','));
    if (comma >= 0 && comma < 12) words = words.slice(0, comma + 1);
  }
  if (words.length <= 10) return words.join(' ');

  const added = words.findIndex((word, index) => {
    const before = words[index - 1]?.toLowerCase() ?? '';
    const isFree = linkingWords.has(before) || !(functionWords.has(before) || gerundTakers.has(before));
    return index >= 5 && /^[a-z]{3,}ing$/.test(word) && !nonVerbs.has(word) && isFree;
  });
  if (added < 0) return words.join(' ');
  const end = linkingWords.has(words[added - 1]?.toLowerCase() ?? '') ? added - 1 : added;
  return words
    .slice(0, end)
    .join(' ')
    .replace(/\s+(?:and|or|then|while|by|to|of|for|with)$/i, '');
}

function withWholeBrackets(text: string): string {
  const opened = text.lastIndexOf('(');
  const whole = opened > text.lastIndexOf(')') ? text.slice(0, opened) : text;
  if (whole.split(')').length <= whole.split('(').length) return whole;
  const lastClosing = whole.lastIndexOf(')');
  return whole.slice(0, lastClosing) + whole.slice(lastClosing + 1);
}

function withoutLooseEnd(text: string): string {
  const words = text.trim().split(' ');
  while (words.length && functionWords.has((words.at(-1) ?? '').replace(/[,;:]$/, '').toLowerCase())) {
    words.pop();
  }
  return words.join(' ').replace(/[\s,;:—–-]+$/, '');
}

/** A short phrase for an English sentence: "Checking the upload limits". */
export function englishHeadline(sentence: string): string {
  const phrase = verbPhrase(withoutOpinion(mainClause(withoutPrefixes(sentence))));
  const short = withoutLooseEnd(withWholeBrackets(withoutAdditions(withoutFurtherClauses(phrase))));
  return upperFirst((wordsOf(short).length < 3 ? withoutLooseEnd(phrase) : short).trim());
}

const MAX_LENGTH = 66;
const CUT_POINTS = new RegExp(`\\s+${anyOf(CUT_WORDS)}\\s+|\\s*[,;:—–]\\s+|\\s+[([]`, 'gi');
const HALF_COMPARISON = /\b(?:rather than|instead of|than|like|unlike|as)\s+\S+$/i;
const OPEN_PREPOSITION = /\s(?:on|in|over|through)$/i;
const QUESTION_WORD = /\b(?:what|which|where|when|who|whom|that)\b/i;

export function shortEnglishHeadline(headline: string): string {
  if (headline.length <= MAX_LENGTH) return headline;
  const cuts = [...headline.matchAll(CUT_POINTS)]
    .filter(({ index }) => index <= MAX_LENGTH)
    .map(({ index }) => withoutLooseEnd(headline.slice(0, index)));
  const whole = cuts.findLast(
    (text) =>
      wordsOf(text).length >= 4 &&
      !HALF_COMPARISON.test(text) &&
      (!OPEN_PREPOSITION.test(text) || QUESTION_WORD.test(text)),
  );
  if (whole) return whole;

  const head = headline.slice(0, MAX_LENGTH + 1);
  const space = head.lastIndexOf(' ');
  const cut = withoutLooseEnd(space > 0 ? head.slice(0, space) : head);
  return wordsOf(cut).length < 3 ? withoutLooseEnd(headline.split(' ').slice(0, 8).join(' ')) : cut;
}
