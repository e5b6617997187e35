import type { Env, MarkdownIt, Token } from 'markdown-it';

/** The texts of a growing list or table, by how they were written, with what was read from them. */
export type ReadTexts = Map<string, Token[]>;

type ParseEnv = Env & { readTexts?: ReadTexts; allTokens?: Token[] };

/** What a text with a bracket says may depend on a link that is defined elsewhere. */
const isReadAlone = (text: string) => !text.includes('[');

/** A parse whose `env` has `readTexts` reads only new texts anew, and leaves there those that it met. */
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
