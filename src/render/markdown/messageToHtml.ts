/*
 * Turns a message into HTML. A user's message becomes one escaped paragraph, while a reply loses
 * its product tags and chart places before it is parsed. The parsed tokens are then changed in
 * place, so this has to happen before they are rendered.
 */
import type { Token } from 'markdown-it';
import { withoutChartPlaces } from '../cards/charts/chartMarkers';
import { escapeSelectionMarkdown } from '../citations/citationChipMarkup';
import { setCodeAside } from '../markup/codeParts';
import { SetAside } from '../markup/placeholders';
import { displayText, prepareReplyText } from '../markup/prepareReplyText';
import { isProductTag, replaceBlocks } from '../markup/replyMarkup';
import { fileMarkerText } from '../search-text/searchText';
import { messageParser } from './markdownParser';
import { plainTextOf } from './markdownTree';
import { messageToPlainText } from './messageToPlainText';

const OUTSIDE = /^(?:https?|mailto|tel):/i;

/** Pictures are named and pages of the app aren't linked: elsewhere nobody could open them. */
function leaveInApp(token: Token) {
  if (token.type === 'image') {
    token.content = plainTextOf(token.children ?? []);
    // Without attributes the opening token still pairs with its closing one, so the words of the
    // link stay. A missing address is read as "null" and counts as a page of the app.
    token.type = 'text';
  } else if (token.type === 'link_open' && !OUTSIDE.test(String(token.attrGet('href')))) token.attrs = null;
}

/**
 * Escaping comes first, because it would also escape the line breaks that are inserted here.
 */
const typedToHtml = (typed: string) =>
  `<p>${messageParser.utils.escapeHtml(typed).replaceAll('\n', '<br>\n')}</p>\n`;

/** A message for programs that take over tables, lists and headings as such. */
export function messageToHtml(message: string, variant: 'assistant' | 'user' = 'assistant'): string {
  if (variant === 'user') return typedToHtml(messageToPlainText(message, variant));
  const aside = new SetAside();
  const words = replaceBlocks(message, isProductTag, {
    replace: ({ name, body }) => (name === 'qelbuild' ? escapeSelectionMarkdown(fileMarkerText(body)) : ''),
  });
  // Code is set aside while chart places are removed, and has to be back before the text is
  // parsed.
  const prose = aside.restore(withoutChartPlaces(setCodeAside(words, aside)));
  const tokens = messageParser.parse(displayText(prepareReplyText(prose)), {});
  for (const { children } of tokens) children?.forEach(leaveInApp);
  return messageParser.renderer.render(tokens, messageParser.options, {});
}
