/*
 * Requests for invitations and for gifts of credits between users. The overview of referrals and
 * the list of gifts are read field by field, while sending and settling a gift return the answer
 * without a fixed shape. A gift starts with an id from the client, and the same kind of id later
 * serves to claim or cancel it.
 */
import { path } from '@/api/request/callPaths';
import { type CallOptions, get, post } from '@/api/request/calls';
import { anything, id, list, nameText, number, oneOf, type Read, record, text } from '@/lib/readers';

const referralOverview = record(
  {},
  {
    code: text,
    url: text,
    reward_credits: number,
    monthly_cap: number,
    invited: number,
    rewarded: number,
    credits_earned: number,
    remaining_this_month: number,
    invitees: list(record({}, { name: nameText, joined_at: text, status: text, credits: number })),
  },
);
export type ReferralOverview = Read<typeof referralOverview>;

const gift = record(
  { id },
  {
    sender_id: id,
    sender_name: nameText,
    recipient_id: id,
    recipient_name: nameText,
    amount: number,
    asset: text,
    status: oneOf('pending', 'claimed', 'cancelled'),
    created_at: text,
  },
);
export type Gift = Read<typeof gift>;

const giftList = record({}, { credits: number, gifts: list(gift) });

/** The client generates `id`, so that a repeated request doesn't send the gift twice. */
type GiftToSend = { id: string; room_id: string; asset: 'credits'; amount: number };

export const giftCalls = {
  getReferralOverview: (opts?: CallOptions) => get('/referrals/me', referralOverview, opts),
  getReferralCode: (code: string) =>
    get(path`/referrals/code/${code}`, record({}, { inviter_name: nameText })),
  getGifts: (opts?: CallOptions) => get('/payment/gifts', giftList, opts),
  // Isn't repeated here. A caller who tries again must pass the same `id`, since a fresh one makes
  // it a different gift.
  sendGift: (body: GiftToSend, opts?: CallOptions) => post('/payment/gifts', body, anything, opts),
  // The action is the last part of the address: claiming "g1" posts to /payment/gifts/g1/claim,
  // without a body.
  settleGift: (giftId: string, action: 'claim' | 'cancel', opts?: CallOptions) =>
    post(path`/payment/gifts/${giftId}/${action}`, undefined, anything, opts),
};
