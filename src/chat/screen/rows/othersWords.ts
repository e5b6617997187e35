import { appRefMarkup, splitAppReference } from '@/chat/requests/appReference';
import { isUuid } from '@/lib/isUuid';
import { withoutReferences } from '@/render/markup/cleanReplyText';
import { jsonBody, replaceBlocks, type TagBlock } from '@/render/markup/replyMarkup';

/** Nothing is written twice in it, or in another way: of two members with one name only the last is read. */
const isAsRead = (written: string | null, read: object) =>
  written?.replace(/\s/g, '') === JSON.stringify(read).replace(/\s/g, '');

/** In letters, as fit into a card. */
const LONGEST_PLACE = 60;

/** Its card shows all that it says. */
function isPlace({ name, attributes, body }: TagBlock): boolean {
  const place = jsonBody(body);
  if (!place || name !== 'qelmap' || attributes || !isAsRead(body, place)) return false;
  const title = place.name ?? place.q ?? '';
  if (typeof title !== 'string' || title.length > LONGEST_PLACE) return false;
  return Object.entries(place).every(([member, value]) =>
    /^(lat|lng)$/.test(member) ? typeof value === 'number' : /^(name|q)$/.test(member) && value === title,
  );
}

const hasNoWords = (id: string | null | undefined) => !id || isUuid(id);

/** What an app is called, when its reference says no more. */
function onlyTitle(written: string): string | null {
  const { app } = splitAppReference(written);
  if (!app || written !== appRefMarkup(app)) return null;
  const { id, token, title } = app;
  return hasNoWords(id) && hasNoWords(token) ? (title ?? '') : null;
}

/**
 * What somebody else wrote, as it was written: the assistant reads all of it, and so do people. Only an app goes by its
 * title, a place has its card, and references to pictures that the server has added are left out.
 */
export function othersWords(content: string): { words: string; card: string } {
  let card = '';
  const text = withoutReferences(content, (id) => isUuid(id) || /^\d+$/.test(id));
  const words = replaceBlocks(text, (name) => name === 'qelapp' || name === 'qelmap', {
    replace(block) {
      const written = text.slice(block.start, block.end);
      if (card || !isPlace(block)) return onlyTitle(written);
      card = written;
      return '';
    },
  });
  return { words: words.trim(), card };
}
