/*
 * Serves an account's to-dos, calendar events and digest, and changes them in the shared today
 * state. The routes of todayRoutes resolve the signed-in account first and then work on entries
 * with its id. The digest route can also queue a new card, which counts as being written until its
 * readyAt has passed; no timer is involved, as each request compares that moment with the clock.
 * todaySwitches is a separate set of routes that adds entries due shortly for one seeded account.
 */
import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { IANAZone } from 'luxon';
import { ANNA } from '../account/seededAccounts';
import { signedIn } from '../account/signedIn';
import { type ApiContext, type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { HOUR, serverTime } from '../core/time';
import { agendaOf, cardsOf, dayIn } from './digest';

/**
 * A missing or unknown zone name becomes UTC, so the date code that receives the result gets a
 * valid zone.
 */
const zoneOf = (c: ApiContext) => {
  const zone = c.req.header('X-Timezone') ?? '';
  return IANAZone.isValidZone(zone) ? zone : 'UTC';
};

/**
 * How far in the future a new card's readyAt is set, which is how long the digest reports that it
 * is generating.
 */
const WRITING_MS = 6000;
const FINDS = ['Seals in the harbour', 'A film about lighthouses', 'The first ferry of the year'];

export function todayRoutes({ state }: Service) {
  const { today } = state;
  const routes = new Hono<ApiEnv>();

  routes.get('/tasks', (c) => {
    const account = signedIn(c);
    const status = c.req.query('status');
    // Without a status in the query, to-dos of all statuses are returned.
    const own = today.todos.filter(
      (one) => one.accountId === account.id && (!status || one.status === status),
    );
    return c.json(own.map(({ id, title, dueAt, status }) => ({ id, title, due_at: dueAt, status })));
  });

  routes.post('/today/todos/:id', async (c) => {
    const account = signedIn(c);
    const { status } = await readBody(c);
    // The account is part of the search, so another account's to-do gives the same 404 as an id
    // that doesn't exist.
    const todo = today.todos.find((one) => one.id === c.req.param('id') && one.accountId === account.id);
    if (!todo) return refuse(404, 'To-do not found');
    if (status !== 'done' && status !== 'cancelled' && status !== 'pending')
      return refuse(400, 'Unknown status');
    todo.status = status;
    return c.json({ success: true });
  });

  routes.get('/calendar/events', (c) => {
    const account = signedIn(c);
    // A missing or unreadable bound parses to NaN, which is falsy: the start falls back to 0 and
    // the end to infinity, leaving that side open.
    const start = Date.parse(c.req.query('start') ?? '') || 0;
    const end = Date.parse(c.req.query('end') ?? '') || Number.POSITIVE_INFINITY;
    const own = today.events.filter((one) => {
      // Stored times carry no zone; without the "Z" they would be read in the server's local zone.
      // Both bounds are inclusive, and an event is judged by its start alone.
      const at = Date.parse(`${one.startAt}Z`);
      return one.accountId === account.id && at >= start && at <= end;
    });
    return c.json({
      events: own.map((one) => ({
        id: one.id,
        title: one.title,
        start_at: one.startAt,
        end_at: one.endAt,
        deleted_at: null,
        external_provider: 'duriv',
      })),
    });
  });

  routes.get('/today/pulse', (c) => {
    const { id: accountId } = signedIn(c);
    const reader = { language: c.req.query('language') ?? '', zone: zoneOf(c) };
    // A function rather than a value, because it is asked twice: before a card is added and again
    // for the response, which then reports the new card as generating.
    const isComing = () =>
      today.cards.some((one) => one.accountId === accountId && (one.readyAt ?? 0) > Date.now());
    // A refresh while a card is still coming adds nothing, so repeated requests don't pile up
    // cards.
    if (c.req.query('refresh') === 'true' && !isComing()) {
      // Cycles through the titles by the number of cards held for all accounts: with 3 cards, 3 %
      // 3 picks the first title, with 4 the second.
      const title = FINDS[today.cards.length % FINDS.length] ?? '';
      const readyAt = Date.now() + WRITING_MS;
      today.cards.push({
        id: randomUUID(),
        accountId,
        kind: 'topic',
        title,
        prompt: `${title}: tell me more`,
        readyAt,
      });
    }
    return c.json({
      date: dayIn(reader.zone),
      generating: isComing(),
      cards: cardsOf(state, accountId, reader),
      agenda: agendaOf(state, accountId, reader),
    });
  });

  routes.post('/today/pulse/dismiss', async (c) => {
    const { id: accountId } = signedIn(c);
    const id = textOf((await readBody(c)).card_id);
    // A dismissal belongs to a calendar day in the reader's zone, the same day that the digest
    // reports as its date.
    const day = dayIn(zoneOf(c));
    // A run whose question isn't needed no longer waits for its user.
    const run = state.routines.runs.find((one) => `run:${one.id}` === id);
    // Matches when the dismissed card stands for a run, whose card id is "run:" plus the run's id.
    // Runs in another status keep it.
    if (run?.status === 'needs_user') run.status = 'done';
    // Rebuilds the list with the entries of this day and the new one, so dismissals of earlier
    // days fall away here.
    today.dismissed = [...today.dismissed.filter((one) => one.day === day), { accountId, id, day }];
    return c.json({ success: true });
  });

  return routes;
}

export function todaySwitches({ state: { today: state }, changed }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.post('/remind', async (c) => {
    // Seconds that are missing, zero or not a number become 60.
    const at = Date.now() + (Number((await readBody(c)).seconds) || 60) * 1000;
    // The to-do and the event share one id, so the id in the response identifies both.
    const own = { id: randomUUID(), accountId: ANNA };
    state.todos.push({ ...own, title: 'Due soon', dueAt: serverTime(at), status: 'pending' });
    state.events.push({
      ...own,
      title: 'Begins soon',
      startAt: serverTime(at),
      endAt: serverTime(at + HOUR),
    });
    changed();
    return c.json({ id: own.id });
  });

  return routes;
}
