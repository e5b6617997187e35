import { writeBlock } from '@/render/markup/replyMarkup';

/** An app that a message is about. */
export type AppReference = { id?: string; token?: string; title?: string; url?: string };

/** What tells the assistant to change the app, or only to look at it. */
export const appReferenceMarkup = ({ id, token, title, url }: AppReference): string =>
  writeBlock('qelapp', { id, token, title, url, intent: id ? 'edit' : 'reference' });
