import type { MessageParts } from '@/composer/drafts/draft';
import { isUuid } from '@/lib/isUuid';
import { record, text } from '@/lib/readers';
import { isMiniAppUrl } from '@/render/links/miniAppLinks';
import { SHOWN_OTHERWISE } from '@/render/markup/prepareReplyText';
import {
  healQelMarkers,
  jsonBody,
  replaceBlocks,
  type TagBlock,
  tagBlocks,
  writeBlock,
} from '@/render/markup/replyMarkup';

/** An app that a message is about. */
export type AppReference = {
  readonly id?: string | null;
  readonly token?: string | null;
  readonly title?: string | null;
  readonly url?: string | null;
};

/** What tells the assistant to change the app, or only to look at it. */
export const appRefMarkup = ({ id, token, title, url }: AppReference): string =>
  writeBlock('qelapp', {
    id: id ?? undefined,
    token: token ?? undefined,
    title: title ?? undefined,
    url: url ?? undefined,
    intent: id ? 'edit' : 'reference',
  });

const readReference = record({}, { id: text, token: text, title: text, url: text });
const isReference = (name: string) => name === 'qelapp';

/** Takes the app off a message that is about one. */
export function splitAppReference(content: string): { app: AppReference | null; body: string } {
  const block = tagBlocks(content, isReference).find(({ body }) => body !== null);
  if (!block) return { app: null, body: content };
  const before = content.slice(0, block.start).replace(/\n$/, '');
  return { app: readReference(jsonBody(block.body)) ?? {}, body: before + content.slice(block.end) };
}

/** In letters, as fit into a card. */
const LONGEST_PLACE = 60;

const saysNothing = ([name, value]: [string, unknown]) =>
  isUuid(value) ||
  (name === 'intent' && (value === 'edit' || value === 'reference')) ||
  (name === 'url' && isMiniAppUrl(String(value)));

/** Its card shows all that it says. */
function isPlace({ name, attributes, body }: TagBlock): boolean {
  const place = jsonBody(body);
  if (!place || name !== 'qelmap' || attributes) return false;
  const title = place.name ?? place.q ?? '';
  if (typeof title !== 'string' || title.length > LONGEST_PLACE) return false;
  return Object.entries(place).every(([member, value]) =>
    /^(lat|lng)$/.test(member) ? typeof value === 'number' : /^(name|q)$/.test(member) && value === title,
  );
}

function wordsIn({ name, attributes, body }: TagBlock): string {
  const { title = '', ...others } = (name === 'qelapp' && jsonBody(body)) || { body };
  const isPlain = !attributes && Object.entries(others).every(saysNothing);
  return isPlain ? String(title) : `${attributes}${body}`;
}

const isCard = (name: string) => SHOWN_OTHERWISE.has(name);

/** What somebody else wrote, with all words in references to apps and in cards: the assistant reads them, too. */
export function withHiddenWords(content: string): string {
  const text = healQelMarkers(content);
  const [first, ...others] = tagBlocks(text, isCard).filter(({ body }) => body !== null);
  if (!first || (!others.length && isPlace(first))) return text;
  const shown = replaceBlocks(text, isCard, {
    replace: (block) => (block.body === null ? null : wordsIn(block)),
  });
  // What is left may read as a block again.
  return tagBlocks(shown, isCard).length ? shown.replace(/<(?=qel)/g, '‹') : shown;
}

/** A message as a composer shows it: the app that it is about stands beside the words. */
export function wordsAndApp(content: string): Pick<MessageParts, 'text' | 'pendingApp'> {
  const { app, body } = splitAppReference(content);
  return { text: body, pendingApp: app && { ...app, title: app.title ?? '' } };
}
