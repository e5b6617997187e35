/*
 * Serves the sample cards and charts, the clip they play, the map setting and the way back from a
 * retired assistant. Cards are rebuilt for each request, because the clip's address is derived
 * from the address of the request itself.
 */
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import { type ApiContext, type ApiEnv, isRecord, refuse, textOf } from '../core/http';
import { seedPath } from '../files/seedPath';
import { sendFile } from '../files/sendFile';
import { quoteFrom } from '../sources/quoteFrom';
import { chartPage, chartRecord } from './charts';
import { platformCardId, platformCards } from './platformCards';

export function cardRoutes() {
  const routes = new Hono<ApiEnv>();

  const cardOf = (c: ApiContext) => {
    signedIn(c);
    const clip = new URL(c.req.url);
    // Keeps whatever precedes "platform/", so /platform/cards/ID/quote becomes /platform/clip.mp4
    // under the same host and prefix.
    clip.pathname = clip.pathname.replace(/platform\/.*/, 'platform/clip.mp4');
    clip.search = '';
    const cards = Object.values(platformCards(clip.href));
    const card = cards.find((_, index) => platformCardId(index + 1) === c.req.param('id'));
    return card ?? refuse(404, 'Card not found');
  };
  routes.get('/platform/cards/:id', (c) => c.json(cardOf(c)));
  routes.get('/platform/cards/:id/quote', (c) => {
    // Without "i" the index is NaN, which finds no item and ends in the 404 below.
    const item = cardOf(c).items[Number(c.req.query('i'))];
    if (!isRecord(item)) return refuse(404, 'Result not found');
    // Splits after the end of a sentence and keeps its punctuation; the snippet of the first card
    // gives two sentences.
    const page = textOf(item.snippet).split(/(?<=[.!?]) /);
    return c.json(quoteFrom({ page, date: textOf(item.date) }, c.req.query('context') ?? ''));
  });
  /** Public, like a video on another platform. */
  routes.get('/platform/clip.mp4', (c) => sendFile(c, seedPath('clip.mp4')));

  routes.get('/charts/:id', (c) => {
    signedIn(c);
    return c.json(chartRecord(c.req.param('id')) ?? refuse(404, 'Chart not found'));
  });
  routes.get('/charts/:id/render', (c) => {
    signedIn(c);
    return c.json(chartPage(c.req.query('theme') === 'dark'));
  });

  /** Without a key the map card needs no network. DURIV_MAPS=google shows real maps. */
  routes.get('/maps/config', (c) => c.json({ provider: process.env.DURIV_MAPS || 'amap' }));

  routes.get('/retired-assistants/:id', (c) => {
    signedIn(c);
    // Every id except "scout" counts as gone, even one that never existed.
    if (c.req.param('id') !== 'scout') return refuse(410, 'This assistant is gone');
    return c.json({ conversation_id: SEEDED_CHATS.bot, title: 'Scout' });
  });

  return routes;
}
