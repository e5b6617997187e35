/*
 * Moves credits between two people in a room as a gift that starts pending and ends claimed or
 * cancelled. Sending takes the credits at once, stores the gift, adds a history line for each side
 * and posts a card. Settling pays the recipient or refunds the sender, then brings the history
 * lines and the card in step with the new status. Balances are read through creditsOf, so a due
 * restart happens before credits are counted or moved.
 */
import { randomUUID } from 'node:crypto';
import type { Account } from '../account/state';
import { personRecord } from '../chats/people';
import { type Fields, refuse } from '../core/http';
import type { Service } from '../core/service';
import { serverTime } from '../core/time';
import type { State } from '../features';
import { changeCard, postMessage } from '../rooms/postMessage';
import type { Room } from '../rooms/state';
import { creditsOf, giveBack, noteMovement, spend, spendable } from './credits';
import type { Gift } from './state';

const MOST = 1_000_000;

const accountOf = (state: State, id: string): Account =>
  state.account.accounts.find((one) => one.id === id) ?? refuse(404, 'Account not found');

/**
 * Whole credits only: 40.6 gives 40. The cap also turns the Infinity of an unlimited account into
 * 1,000,000, a number JSON can carry.
 */
export const givable = (state: State, account: Account): number =>
  Math.min(MOST, Math.floor(spendable(creditsOf(state, account))));

export const giftRecord = (state: State, gift: Gift): Fields => ({
  id: gift.id,
  sender_id: gift.senderId,
  sender_name: personRecord(state, gift.senderId).name,
  recipient_id: gift.recipientId,
  recipient_name: personRecord(state, gift.recipientId).name,
  amount: gift.amount,
  asset: gift.asset,
  status: gift.status,
  created_at: serverTime(gift.at),
});

const cardOf = ({ id, amount, asset, status, recipientId }: Gift) => ({
  gift: { id, amount, asset, status, recipient_id: recipientId },
});

/** Takes the credits from the sender and posts the gift. A repeated id changes nothing. */
export function sendGift(
  service: Service,
  room: Room,
  sender: Account,
  given: { id: string; amount: number },
) {
  const { state } = service;
  const { id, amount } = given;
  const known = state.usage.gifts.find((one) => one.id === id);
  // Checked before the amount and balance, so a repeat returns the stored gift even when the
  // sender couldn't afford it twice.
  if (known) return known.senderId === sender.id ? known : refuse(409, 'The id is taken');
  if (!Number.isInteger(amount) || amount < 1 || amount > MOST) return refuse(400, 'gift_invalid');
  const recipient = room.views.find((one) => one.accountId !== sender.id)?.accountId;
  if (!recipient) return refuse(404, 'Nobody to give it to');
  if (amount > givable(state, sender)) return refuse(400, 'gift_insufficient');

  // spend runs while this object is built, after the refusals above, so a refused gift costs
  // nothing. With 100 left in the allowance and 40 extra, a gift of 120 stores ofExtra 20, which a
  // cancel needs to refund each pot its own share.
  const gift: Gift = {
    id,
    roomId: room.id,
    senderId: sender.id,
    recipientId: recipient,
    amount,
    asset: 'credits',
    status: 'pending',
    at: Date.now(),
    ofExtra: spend(creditsOf(state, sender), amount),
  };
  state.usage.gifts.unshift(gift);
  for (const [accountId, direction] of [
    [sender.id, 'sent'],
    [recipient, 'received'],
  ] as const) {
    const told = { id, direction, status: gift.status, amount, asset: 'credits' } as const;
    noteMovement(state, accountId, { category: 'gift', credits: amount, gift: told });
  }
  postMessage(service, room, {
    id: randomUUID(),
    senderId: sender.id,
    content: '',
    attachments: [],
    card: cardOf(gift),
  });
  return gift;
}

/** Only the recipient can claim a gift and only the sender can cancel it; the first of them wins. */
export function settleGift(service: Service, account: Account, id: string, action: 'claim' | 'cancel'): Gift {
  const { state } = service;
  const gift = state.usage.gifts.find(
    (one) => one.id === id && [one.senderId, one.recipientId].includes(account.id),
  );
  if (!gift) return refuse(404, 'Gift not found');
  if (account.id !== (action === 'claim' ? gift.recipientId : gift.senderId)) {
    return refuse(403, 'Not yours to settle');
  }
  // A gift pays out once: the next line ends the pending state, so a later claim or cancel stops
  // here.
  if (gift.status !== 'pending') return refuse(409, 'The gift is settled');
  gift.status = action === 'claim' ? 'claimed' : 'cancelled';
  const credits = creditsOf(state, account);
  if (action === 'claim') credits.extra += gift.amount;
  else giveBack(credits, gift.amount, gift.ofExtra ?? gift.amount);
  // The sender's and the recipient's lines carry the same gift id, so both change.
  for (const { gift: told } of state.usage.movements) if (told?.id === id) told.status = gift.status;
  if (action === 'cancel') {
    const told = {
      id,
      direction: 'returned',
      status: 'cancelled',
      amount: gift.amount,
      asset: 'credits',
    } as const;
    noteMovement(state, account.id, { category: 'gift', credits: gift.amount, gift: told });
  }

  const room = state.rooms.rooms.find((one) => one.id === gift.roomId);
  const message = room?.messages.find(({ card }) => card && 'gift' in card && card.gift.id === id);
  if (room && message) changeCard(service, room, message, cardOf(gift));
  return gift;
}

/** A scripted friend always has enough credits. */
export function sendGiftFromFriend(service: Service, room: Room, friendId: string, amount: number) {
  const friend = accountOf(service.state, friendId);
  // Raised before sending, because sendGift checks the balance. spend still takes the allowance
  // first: with 100 left there, a gift of 50 leaves the friend's extra credits 50 higher.
  creditsOf(service.state, friend).extra += amount;
  return sendGift(service, room, friend, { id: randomUUID(), amount });
}
