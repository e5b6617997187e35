import type { Env, MarkdownIt, Token } from 'markdown-it';

export type ParsedTexts = Map<string, Token[]>;

type ParseEnv = Env & { parsedTexts?: ParsedTexts; allTokens?: Token[] };

/** A text with a bracket may refer to a link that is defined elsewhere, so its result can't be reused. */
const isIndependent = (text: string) => !text.includes('[');

/** Reuses the results in `env.parsedTexts`, and stores those of the current parse there. */
export function reusingParsedTexts(parser: MarkdownIt): MarkdownIt {
  parser.core.ruler.before('inline', 'reuse_parsed_texts', (state) => {
    const env: ParseEnv = state.env;
    const { parsedTexts } = env;
    if (!parsedTexts) return;
    // The parser's "inline" rule comes next: it gets only the tokens whose text isn't known yet.
    env.allTokens = state.tokens;
    state.tokens = state.tokens.filter((token) => {
      const known = token.type === 'inline' && parsedTexts.get(token.content);
      if (known) token.children = known;
      return token.type === 'inline' && !known;
    });
  });
  parser.core.ruler.push('store_parsed_texts', (state) => {
    const { parsedTexts, allTokens }: ParseEnv = state.env;
    if (!parsedTexts || !allTokens) return;
    state.tokens = allTokens;
    parsedTexts.clear();
    for (const { type, content, children } of allTokens) {
      if (type === 'inline' && children && isIndependent(content)) parsedTexts.set(content, children);
    }
  });
  return parser;
}
