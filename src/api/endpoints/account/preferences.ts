/*
 * Reads and saves account preferences, model choices and model prices. Model choices go through
 * one queue, so the last choice of the user is also the last one sent. Reading preferences first
 * waits for that queue, then stores the answer's site in the session's user. Because the account
 * may change during any wait, the owner is noted at the start and compared again later.
 */
import { path, withQuery } from '@/api/request/callPaths';
import { type CallOptions, get, put } from '@/api/request/calls';
import { retryOnce } from '@/api/request/lostAnswers';
import { session } from '@/api/session/session';
import { refreshCnSite } from '@/conversations/models/mainlandSite';
import { createQueue } from '@/lib/queue';
import { anything, either, flag, mapOf, number, type Read, record, text } from '@/lib/readers';

const preferences = record(
  {},
  {
    language: text,
    language_chosen: flag,
    global_site: flag,
    preferred_model: text,
    preferred_reasoning_effort: text,
    /** "full": the cloud computer may act without asking; "ask": it asks first. */
    cloud_action_mode: text,
  },
);
export type AccountPreferences = Read<typeof preferences>;

/** Credits per million tokens, by model. */
const modelPrices = record(
  {},
  { models: mapOf(record({}, { input: either(number, text), output: either(number, text) })) },
);
export type ChatModelPrices = Read<typeof modelPrices>;

/**
 * Shared by the account's choice and those of conversations, so the order holds across both
 * addresses.
 */
const runInTurn = createQueue();

/**
 * Notes the owner when the choice is made, not when its turn comes. If ana chooses and ben signs
 * in before her turn, the call rejects with "Account changed" and nothing is sent.
 */
function saveModelChoice(address: string, body: object): Promise<unknown> {
  const ownerId = session.getUserId();
  if (!ownerId) return Promise.reject(signInRequired());
  return runInTurn(async () => {
    assertSameAccount(ownerId);
    return put(address, body, anything, { ownerId });
  });
}

const signInRequired = () => new Error('Sign in required');

function assertSameAccount(ownerId: string | null) {
  if (session.getUserId() !== ownerId) throw new Error('Account changed');
}

/** The site (mainland or international) may have been changed on another device. */
async function storeSite(ownerId: string, globalSite: boolean | null | undefined) {
  const user = session.getUser();
  // Does nothing if the answer has no site or if another user has signed in since the request.
  if (typeof globalSite !== 'boolean' || user?.id !== ownerId) return;
  // A user without `global_site` counts as false, so an answer of false then causes no write.
  if ((user.global_site === true) === globalSite) return;
  // A failure to store is ignored, so it can't make reading the preferences fail.
  await session.setUser({ ...user, global_site: globalSite }, ownerId).catch(() => {});
  refreshCnSite();
}

export const preferenceCalls = {
  async getPreferences(opts: CallOptions = {}): Promise<AccountPreferences> {
    const ownerId = opts.ownerId ?? session.getUserId();
    // Waits for choices that are still being saved.
    await runInTurn(async () => {});
    // Somebody else may have signed in while this waited. If nobody was signed in before and
    // nobody is now, null equals null and the request goes on.
    assertSameAccount(ownerId);
    const answer = await get('/preferences', preferences, { ...opts, ownerId: ownerId ?? undefined });
    if (ownerId) await storeSite(ownerId, answer.global_site);
    return answer;
  },
  // Doesn't join the queue of model choices, so it is sent without waiting for them. The given
  // owner, or else the current one, is fixed before the first attempt and kept for the retry.
  updatePreferences: async (body: Partial<AccountPreferences>, opts: CallOptions = {}) => {
    const ownerId = opts.ownerId ?? session.getUserId();
    if (!ownerId) throw signInRequired();
    return retryOnce(() => put('/preferences', body, anything, { ...opts, ownerId }));
  },
  updateChatSelection: (model: string, effort: string) =>
    saveModelChoice('/preferences', { preferred_model: model, preferred_reasoning_effort: effort }),
  updateConversationSelection: (conversationId: string, model: string, effort: string) =>
    saveModelChoice(path`/conversations/${conversationId}/selection`, { model, reasoning_effort: effort }),
  /** `menu` identifies the list of models: a changed list needs new prices. */
  getChatModelPrices: (opts?: CallOptions, menu?: string) =>
    get(withQuery('/chat-models/prices', { menu: menu || undefined }), modelPrices, opts),
};
