import MarkdownParser, { type MarkdownIt } from 'markdown-it';
import cjkFriendlyEmphasis from 'markdown-it-cjk-friendly';
import { readableAddress } from '@/lib/uriPart';
import { AFTER_SCHEME, AFTER_WWW } from '../links/webAddress';
import { withReadTexts } from './readTexts';

/** Closes bold text that ends in a quote or bracket also when a Chinese character follows without a space. */
function withCjkFriendlyEmphasis(parser: MarkdownIt): MarkdownIt {
  return parser.use(cjkFriendlyEmphasis);
}

const REST_OF_ADDRESS = new RegExp(`${AFTER_SCHEME}|${AFTER_WWW}`, 'uy');

function validate(text: string, place: number): number {
  REST_OF_ADDRESS.lastIndex = place;
  return REST_OF_ADDRESS.exec(text)?.[0].length ?? 0;
}

const MAY_HOLD_LINK = /:\/\/|www\.|@/i;

/** Only addresses with a scheme and those that begin with "www." become links: "next.js" stays a word. */
function linkLiteralsAsOnWeb(parser: MarkdownIt): MarkdownIt {
  const { linkify } = parser;
  const findAll = linkify.match.bind(linkify);
  linkify.match = (text) =>
    (findAll(text) ?? []).filter(({ schema, text: found }) => schema || /^www\./i.test(found));
  // No gap stands behind Chinese punctuation: "邮箱：ann@a.com".
  linkify.re.src_ZCc += '|[：，（]';
  linkify
    .add('http:', { validate })
    .add('https:', { validate })
    .add('www.', {
      validate,
      normalize(link) {
        link.url = `http://${link.url}`;
      },
    });
  // Its own test takes long, first of all the first time, and says no to nearly every text.
  linkify.test = (text) => MAY_HOLD_LINK.test(text);
  return parser;
}

/** Round quotes, and no other replacement: "(c)" and "--format" are read as they were written. */
export const withRoundQuotes = (parser: MarkdownIt): MarkdownIt =>
  parser.set({ typographer: true }).disable('replacements');

const DEEPEST_BRACKETS = 20;

/** At each of many open brackets, all depths are tried again: phones, whose engine is slow at it, would stand still. */
function withFlatBrackets(parser: MarkdownIt): MarkdownIt {
  const { inline, options } = parser;
  const parse = inline.parse.bind(inline);
  inline.parse = (...given) => {
    const { maxNesting } = options;
    options.maxNesting = DEEPEST_BRACKETS;
    parse(...given);
    // Lists and quotes may be deeper.
    options.maxNesting = maxNesting;
  };
  return parser;
}

const SITE_OF_LINK = /^((?:https?:\/\/|mailto:)(?:[^/?#]*@)?)([^/?#]+)/i;

/** Reads markdown, and nothing of our own markup. */
export function newParser(): MarkdownIt {
  const parser = new MarkdownParser({ breaks: true, linkify: true });
  const normalize = parser.normalizeLink.bind(parser);
  // As browsers do: "Österreich.gv.at" would get the code of another site.
  parser.normalizeLink = (link) =>
    normalize(link.replace(SITE_OF_LINK, (_, begun: string, site: string) => begun + site.toLowerCase()));
  parser.normalizeLinkText = readableAddress;
  return withFlatBrackets(linkLiteralsAsOnWeb(withCjkFriendlyEmphasis(parser)));
}

/** One parser for the text of all messages. */
export const messageParser = withReadTexts(withRoundQuotes(newParser()));

/** Knows bold words, italics and escapes: all else stays as it was written. */
export const marksParser = withCjkFriendlyEmphasis(new MarkdownParser('zero')).enable(['escape', 'emphasis']);

/** For text that leaves the app: its quotes stay as they were written. */
export const copyParser = newParser();
