import MarkdownParser, { type MarkdownIt } from 'markdown-it';
import cjkFriendlyEmphasis from 'markdown-it-cjk-friendly';
import { readableAddress } from '@/lib/uriPart';
import { AFTER_SCHEME, AFTER_WWW } from '../links/webAddress';
import { withParsedTexts } from './parsedTexts';

/**
 * Standard markdown doesn't close bold text that ends in a quote or bracket when a Chinese character follows
 * directly.
 */
function withCjkFriendlyEmphasis(parser: MarkdownIt): MarkdownIt {
  return parser.use(cjkFriendlyEmphasis);
}

const REST_OF_ADDRESS = new RegExp(`${AFTER_SCHEME}|${AFTER_WWW}`, 'uy');

function validate(text: string, place: number): number {
  REST_OF_ADDRESS.lastIndex = place;
  return REST_OF_ADDRESS.exec(text)?.[0].length ?? 0;
}

const MAY_HOLD_LINK = /:\/\/|www\.|@/i;

/** Only URLs with a scheme or "www." become links: "next.js" stays a word. */
function linkLiteralsAsOnWeb(parser: MarkdownIt): MarkdownIt {
  const { linkify } = parser;
  const findAll = linkify.match.bind(linkify);
  linkify.match = (text) =>
    (findAll(text) ?? []).filter(({ schema, text: found }) => schema || /^www\./i.test(found));
  // Finds addresses right after Chinese punctuation, which no space follows: "邮箱：ann@a.com".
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
  // The library's own test is slow, and nearly every text has no link.
  linkify.test = (text) => MAY_HOLD_LINK.test(text);
  return parser;
}

/** Turns straight quotes into round ones. Other replacements are off: "(c)" and "--format" stay as they are. */
export const withRoundQuotes = (parser: MarkdownIt): MarkdownIt =>
  parser.set({ typographer: true }).disable('replacements');

const DEEPEST_BRACKETS = 20;

/**
 * Limits the nesting of brackets. With many open brackets the parser tries all depths at each one, which
 * would freeze a phone.
 */
function withFlatBrackets(parser: MarkdownIt): MarkdownIt {
  const { inline, options } = parser;
  const parse = inline.parse.bind(inline);
  inline.parse = (...given) => {
    const { maxNesting } = options;
    options.maxNesting = DEEPEST_BRACKETS;
    parse(...given);
    // Restores the limit, because lists and quotes may be nested deeper.
    options.maxNesting = maxNesting;
  };
  return parser;
}

const SITE_OF_LINK = /^((?:https?:\/\/|mailto:)(?:[^/?#]*@)?)([^/?#]+)/i;

export function newParser(): MarkdownIt {
  const parser = new MarkdownParser({ breaks: true, linkify: true });
  const normalize = parser.normalizeLink.bind(parser);
  // Converts the host to lower case before encoding it, as browsers do: "Österreich.gv.at" would become
  // another host.
  parser.normalizeLink = (link) =>
    normalize(link.replace(SITE_OF_LINK, (_, begun: string, site: string) => begun + site.toLowerCase()));
  parser.normalizeLinkText = readableAddress;
  return withFlatBrackets(linkLiteralsAsOnWeb(withCjkFriendlyEmphasis(parser)));
}

export const messageParser = withParsedTexts(withRoundQuotes(newParser()));

/** Only knows bold, italics and escapes. Everything else stays plain text. */
export const marksParser = withCjkFriendlyEmphasis(new MarkdownParser('zero')).enable(['escape', 'emphasis']);

/** For copied text, whose quotes stay as they were written. */
export const copyParser = newParser();
