import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { ANNA } from '../account/seededAccounts';
import { signedIn } from '../account/signedIn';
import { type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { HOUR, serverTime } from '../core/time';

export function todayRoutes({ state: { today: state } }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.get('/tasks', (c) => {
    const account = signedIn(c);
    const status = c.req.query('status');
    const own = state.todos.filter(
      (one) => one.accountId === account.id && (!status || one.status === status),
    );
    return c.json(own.map(({ id, title, dueAt, status }) => ({ id, title, due_at: dueAt, status })));
  });

  routes.post('/today/todos/:id', async (c) => {
    const account = signedIn(c);
    const { status } = await readBody(c);
    const todo = state.todos.find((one) => one.id === c.req.param('id') && one.accountId === account.id);
    if (!todo) return refuse(404, 'To-do not found');
    if (status !== 'done' && status !== 'cancelled' && status !== 'pending')
      return refuse(400, 'Unknown status');
    todo.status = status;
    return c.json({ success: true });
  });

  routes.get('/calendar/events', (c) => {
    const account = signedIn(c);
    const start = Date.parse(c.req.query('start') ?? '') || 0;
    const end = Date.parse(c.req.query('end') ?? '') || Number.POSITIVE_INFINITY;
    const own = state.events.filter((one) => {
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
    const account = signedIn(c);
    const isOpen = (taskId?: string) =>
      !taskId || state.todos.some((one) => one.id === taskId && one.status === 'pending');
    const cards = state.cards.filter((one) => one.accountId === account.id && isOpen(one.taskId));
    return c.json({
      date: serverTime().slice(0, 10),
      generating: false,
      cards: cards.map(({ accountId: _account, taskId, ...card }) => ({
        ...card,
        ...(taskId && { source: { task_id: taskId } }),
      })),
    });
  });

  routes.post('/today/pulse/dismiss', async (c) => {
    const account = signedIn(c);
    const id = textOf((await readBody(c)).card_id);
    state.cards = state.cards.filter((one) => one.id !== id || one.accountId !== account.id);
    return c.json({ success: true });
  });

  return routes;
}

export function todaySwitches({ state: { today: state }, changed }: Service) {
  const routes = new Hono<ApiEnv>();

  /** A to-do and an event that are due soon. */
  routes.post('/remind', async (c) => {
    const at = Date.now() + (Number((await readBody(c)).seconds) || 60) * 1000;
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
