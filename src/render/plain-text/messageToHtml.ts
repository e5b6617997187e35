import type { Token } from 'markdown-it';
import { copyParser } from '@/render/markdown/markdownParser';
import { plainTextOf } from '@/render/markdown/markdownTree';
import { messageToPlainText } from './messageToPlainText';
import { plainMarkdown } from './plainText';
import { fileMarkerText } from './searchText';

/** Links that also work outside the app. */
const WORKS_OUTSIDE = /^(?:https?|mailto|tel):/i;

/** Replaces pictures by their alt text and removes links to the app's own pages, which don't work elsewhere. */
function dropAppOnlyParts(token: Token) {
  if (token.type === 'image') {
    token.content = plainTextOf(token.children ?? []);
    token.type = 'text';
  } else if (token.type === 'link_open' && !WORKS_OUTSIDE.test(String(token.attrGet('href'))))
    token.attrs = null;
}

const typedToHtml = (typed: string) =>
  `<p>${copyParser.utils.escapeHtml(typed).replaceAll('\n', '<br>\n')}</p>\n`;

export function messageToHtml(message: string, variant: 'assistant' | 'user' = 'assistant'): string {
  if (variant === 'user') return typedToHtml(messageToPlainText(message, variant));
  const words = plainMarkdown(message, ({ name, body }) => (name === 'qelbuild' ? fileMarkerText(body) : ''));
  const tokens = copyParser.parse(words, {});
  for (const { children } of tokens) children?.forEach(dropAppOnlyParts);
  return copyParser.renderer.render(tokens, copyParser.options, {});
}
