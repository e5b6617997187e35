import MarkdownParser, { type MarkdownIt } from 'markdown-it';
import cjkFriendlyEmphasis from 'markdown-it-cjk-friendly';
import { readableAddress } from '@/lib/uriPart';
import { AFTER_SCHEME, AFTER_WWW } from '../links/webAddress';
import { reusingParsedTexts } from './parsedTexts';

/**
 * Standard markdown doesn't close bold text that ends in a quote or bracket when a Chinese character follows
 * directly.
 */
function withCjkFriendlyEmphasis(parser: MarkdownIt): MarkdownIt {
  return parser.use(cjkFriendlyEmphasis);
}

const REST_OF_URL = new RegExp(`${AFTER_SCHEME}|${AFTER_WWW}`, 'uy');

/** Length of the part of a URL that follows "https:" or "www.". */
function urlLength(text: string, start: number): number {
  REST_OF_URL.lastIndex = start;
  return REST_OF_URL.exec(text)?.[0].length ?? 0;
}

const MAY_HOLD_LINK = /:\/\/|www\.|@/i;

/** Only URLs with a scheme or "www." become links: "next.js" stays a word. */
function linkLiteralsAsOnWeb(parser: MarkdownIt): MarkdownIt {
  const { linkify } = parser;
  const findAll = linkify.match.bind(linkify);
  linkify.match = (text) =>
    (findAll(text) ?? []).filter(({ schema, text: link }) => schema || /^www\./i.test(link));
  // Finds addresses right after Chinese punctuation, which no space follows: "邮箱：ann@a.com".
  linkify.re.src_ZCc += '|[：，（]';
  linkify
    .add('http:', { validate: urlLength })
    .add('https:', { validate: urlLength })
    .add('www.', {
      validate: urlLength,
      normalize(link) {
        link.url = `http://${link.url}`;
      },
    });
  // The library's own test is slow, and nearly every text has no link.
  linkify.test = (text) => MAY_HOLD_LINK.test(text);
  return parser;
}

/** Turns straight quotes into curly ones. Other replacements are off: "(c)" and "--format" stay as they are. */
export const withCurlyQuotes = (parser: MarkdownIt): MarkdownIt =>
  parser.set({ typographer: true }).disable('replacements');

const MAX_BRACKET_NESTING = 20;

/**
 * Limits the nesting of brackets. With many open brackets the parser tries all depths at each one, which
 * would freeze a phone.
 */
function withFlatBrackets(parser: MarkdownIt): MarkdownIt {
  const { inline, options } = parser;
  const parse = inline.parse.bind(inline);
  inline.parse = (...args) => {
    const { maxNesting } = options;
    options.maxNesting = MAX_BRACKET_NESTING;
    parse(...args);
    // Restores the limit, because lists and quotes may be nested deeper.
    options.maxNesting = maxNesting;
  };
  return parser;
}

const HOST_OF_LINK = /^((?:https?:\/\/|mailto:)(?:[^/?#]*@)?)([^/?#]+)/i;

export function newParser(): MarkdownIt {
  const parser = new MarkdownParser({ breaks: true, linkify: true });
  const normalize = parser.normalizeLink.bind(parser);
  // Converts the host to lower case before encoding it, as browsers do: "Österreich.gv.at" would become
  // another host.
  parser.normalizeLink = (link) =>
    normalize(
      link.replace(HOST_OF_LINK, (_, beforeHost: string, host: string) => beforeHost + host.toLowerCase()),
    );
  parser.normalizeLinkText = readableAddress;
  return withFlatBrackets(linkLiteralsAsOnWeb(withCjkFriendlyEmphasis(parser)));
}

export const messageParser = reusingParsedTexts(withCurlyQuotes(newParser()));

/** Knows only bold, italics and escapes. Everything else stays plain text. */
export const marksParser = withCjkFriendlyEmphasis(new MarkdownParser('zero')).enable(['escape', 'emphasis']);

/** For copied text, whose quotes stay as they were written. */
export const copyParser = newParser();
