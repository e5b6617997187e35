/*
 * Serves gifts of credits over HTTP in two sets of routes. In the first, a signed-in account
 * lists, sends, claims and cancels gifts; the second plays the other person in one seeded room,
 * who sends a gift or claims one. Handlers find the room and the account, then leave checks of
 * amount, balance and status to the functions from gifts.
 */
import { Hono } from 'hono';
import { ANNA } from '../account/seededAccounts';
import { signedIn } from '../account/signedIn';
import { type ApiEnv, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { SEEDED_ROOMS } from '../rooms/state';
import { giftRecord, givable, sendGift, sendGiftFromFriend, settleGift } from './gifts';

export function giftRoutes(service: Service) {
  const { state } = service;
  const routes = new Hono<ApiEnv>();

  routes.get('/payment/gifts', (c) => {
    const account = signedIn(c);
    const own = state.usage.gifts.filter(({ senderId, recipientId }) =>
      [senderId, recipientId].includes(account.id),
    );
    return c.json({ credits: givable(state, account), gifts: own.map((one) => giftRecord(state, one)) });
  });

  routes.post('/payment/gifts', async (c) => {
    const account = signedIn(c);
    const body = await readBody(c);
    // The account has to be in the room itself; a room it isn't in gets the same 404 as one that
    // doesn't exist.
    const room = state.rooms.rooms.find(
      (one) => one.id === body.room_id && one.views.some(({ accountId }) => accountId === account.id),
    );
    if (!room) return refuse(404, 'Room not found');
    if (body.asset !== 'credits') return refuse(400, 'gift_invalid');
    // The client picks the id, so a request sent twice reaches sendGift with the same id and gets
    // the first gift back instead of paying again.
    const id = textOf(body.id) || refuse(400, 'The id is missing');
    // A missing amount becomes NaN here, which sendGift refuses as not an integer.
    return c.json(giftRecord(state, sendGift(service, room, account, { id, amount: Number(body.amount) })));
  });

  for (const action of ['claim', 'cancel'] as const) {
    routes.post(`/payment/gifts/:id/${action}`, (c) =>
      c.json(giftRecord(state, settleGift(service, signedIn(c), c.req.param('id'), action))),
    );
  }

  return routes;
}

export function giftSwitches(service: Service) {
  const { state } = service;
  const routes = new Hono<ApiEnv>();

  routes.post('/gift', async (c) => {
    const { claim, amount = 50 } = await readBody(c);
    const room = state.rooms.rooms.find((one) => one.id === SEEDED_ROOMS.ben);
    const friend = room?.views.find(({ accountId }) => accountId !== ANNA)?.accountId;
    const account = state.account.accounts.find((one) => one.id === friend);
    if (!room || !account) return refuse(404, 'Room not found');
    if (!claim) {
      return c.json(giftRecord(state, sendGiftFromFriend(service, room, account.id, Number(amount))));
    }
    // New gifts go to the front of the list, so this finds the latest pending one.
    const gift = state.usage.gifts.find((one) => one.recipientId === account.id && one.status === 'pending');
    if (!gift) return refuse(404, 'Gift not found');
    return c.json(giftRecord(state, settleGift(service, account, gift.id, 'claim')));
  });

  return routes;
}
