import type { Env, MarkdownIt, Token } from 'markdown-it';

/** Parsed texts of a growing list or table, by their source. */
export type ReadTexts = Map<string, Token[]>;

type ParseEnv = Env & { readTexts?: ReadTexts; allTokens?: Token[] };

/** A text with a bracket may refer to a link that is defined elsewhere, so its result can't be reused. */
const isReadAlone = (text: string) => !text.includes('[');

/** Reuses the results in `env.readTexts`, and stores those of the current parse there. */
export function withReadTexts(parser: MarkdownIt): MarkdownIt {
  parser.core.ruler.before('inline', 'take_read_texts', (state) => {
    const env: ParseEnv = state.env;
    const { readTexts } = env;
    if (!readTexts) return;
    env.allTokens = state.tokens;
    state.tokens = state.tokens.filter((token) => {
      const known = token.type === 'inline' && readTexts.get(token.content);
      if (known) token.children = known;
      return token.type === 'inline' && !known;
    });
  });
  parser.core.ruler.push('keep_read_texts', (state) => {
    const { readTexts, allTokens }: ParseEnv = state.env;
    if (!readTexts || !allTokens) return;
    state.tokens = allTokens;
    readTexts.clear();
    for (const { type, content, children } of allTokens) {
      if (type === 'inline' && children && isReadAlone(content)) readTexts.set(content, children);
    }
  });
  return parser;
}
