/*
 * Lets a client change the template of a deck and read the result again later. A look is stored
 * under its conversation and `spec`, and the deck in it is built anew by `deckFiles` for the
 * chosen template.
 */
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { openConversation } from '../chats/access';
import { type ApiContext, type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { deckFiles, TEMPLATES } from './decks';

export function deckRoutes(service: Service) {
  const { state, files } = service;
  const { decks } = state;
  const routes = new Hono<ApiEnv>();
  // Lookups and stored looks use the id of the opened conversation, not the text from the request.
  const chatOf = (c: ApiContext, id: string) => openConversation(state, signedIn(c), id).id;

  routes.get('/presentation/templates', (c) => {
    signedIn(c);
    return c.json({ templates: TEMPLATES });
  });

  routes.get('/presentation/retheme', (c) => {
    const conversationId = chatOf(c, c.req.query('conversation_id') ?? '');
    const look = decks.looks.find(
      (one) => one.conversationId === conversationId && one.spec === c.req.query('spec'),
    );
    // An empty object means that no change of design is stored for this deck.
    return c.json(look?.deck ?? {});
  });

  routes.post('/presentation/retheme', async (c) => {
    const body = await readBody(c);
    const conversationId = chatOf(c, textOf(body.conversation_id));
    const spec = textOf(body.spec);
    // An unknown key ends the request here, before the stored look is touched, and never becomes
    // part of a file name.
    const template = TEMPLATES.find(({ key }) => key === body.template) ?? refuse(404, 'No such template');
    // Drops the earlier look of the same deck, so there is at most one for a conversation and
    // `spec`, and the `find` above can't return an old one.
    decks.looks = decks.looks.filter((one) => one.conversationId !== conversationId || one.spec !== spec);
    const deck = deckFiles(service, conversationId, template.key);
    decks.looks.push({ conversationId, spec, deck });
    return c.json(deck);
  });

  /** Always the sample files, whatever pages the deck has. */
  routes.post('/presentation/export', async (c) => {
    const conversationId = chatOf(c, textOf((await readBody(c)).conversation_id));
    const place = (name: string) => ({ path: files.placeSeed(conversationId, `deck/${name}`) });
    return c.json({ pptx: place('deck.pptx'), pdf: place('deck.pdf') });
  });

  return routes;
}
