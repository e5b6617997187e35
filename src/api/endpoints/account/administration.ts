/*
 * Requests behind the administration pages: usage data, a short description of an account, grants
 * and downloads. Paths and bodies from those pages arrive as `unknown` and are checked before a
 * request is built: reads and downloads go through `adminUsagePath`, grants through `adminGrant`.
 * Downloads aren't made here; the caller gets an address and an authorization header instead.
 * Calls carry an `ownerId`, which ties them to the account that asked.
 */
import { adminUsagePath } from '@/api/addresses/adminUsagePath';
import { url } from '@/api/origins/apiAddress';
import { API_PREFIX } from '@/api/origins/apiOrigins';
import { phoneHold } from '@/api/records/phoneHold';
import { ApiError } from '@/api/request/apiError';
import { withQuery } from '@/api/request/callPaths';
import { get, post } from '@/api/request/calls';
import { assertRequestOwner } from '@/api/request/requestOwner';
import { doRefresh, ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { session } from '@/api/session/session';
import { isRecord } from '@/lib/isRecord';
import { isUuid } from '@/lib/isUuid';
import { anything, either, flag, id, list, number, type Read, record, text } from '@/lib/readers';

const capabilities = record({}, { can_view_usage: flag });

/** What an administrator sees of an account. */
const userBrief = record(
  {},
  {
    user_id: id,
    email: text,
    phone: text,
    sign_in: list(text),
    created_at: text,
    plan: text,
    unlimited: flag,
    /** Amounts are in small units; `credit_unit` or `unit` says how many of them make one credit. */
    remaining_credits: either(number, text),
    credit_unit: either(number, text),
    unit: either(number, text),
    platforms: list(text),
    last_seen_at: text,
    invited_by: text,
    free_credit_hold: phoneHold,
  },
);
export type AdminUserBrief = Read<typeof userBrief>;

const TIERS: readonly unknown[] = ['basic', 'pro', 'expert', 'ultimate'];
const LONGEST_NOTE = 200;
const ADMIN_USAGE = '/payment/admin-usage';

/**
 * Accepts whole numbers from 1 to `most`. With `most` 4, the value 4 passes, while 0, 2.5, 5 and
 * the string "4" don't.
 */
const isCount = (value: unknown, most: number) =>
  typeof value === 'number' && Number.isSafeInteger(value) && value > 0 && value <= most;
const isNote = (value: unknown) => typeof value === 'string' && value.length <= LONGEST_NOTE;

/** The fields that a request's body must have, no more and no fewer. */
type FieldChecks = Readonly<Record<string, (value: unknown) => boolean>>;
const grantChecks: FieldChecks = { id: isUuid, user_id: isUuid, note: isNote };
const creditChecks: FieldChecks = {
  ...grantChecks,
  // The limit is the largest whole number that JavaScript holds exactly, so amounts have no
  // smaller ceiling here.
  amount: (value) => isCount(value, Number.MAX_SAFE_INTEGER),
};
const membershipChecks: FieldChecks = { ...grantChecks, tier: (value) => TIERS.includes(value) };
/**
 * Weeks and months are separate sets of checks, so a membership has exactly one of them. A body
 * with both fails each set, because each finds a name that it doesn't know.
 */
const weekChecks: FieldChecks = { ...membershipChecks, weeks: (value) => isCount(value, 4) };
const monthChecks: FieldChecks = { ...membershipChecks, months: (value) => isCount(value, 12) };

const GRANTS = [
  { address: `${ADMIN_USAGE}/grants`, allowedBodies: [creditChecks] },
  { address: `${ADMIN_USAGE}/memberships`, allowedBodies: [weekChecks, monthChecks] },
];

/**
 * The first line refuses unknown fields, the second tests the required ones. A missing field
 * reaches its check as undefined, so a check must refuse undefined to make its field required.
 * `Object.hasOwn` keeps inherited names such as "toString" from counting as allowed.
 */
const passesChecks = (body: Readonly<Record<string, unknown>>, checks: FieldChecks) =>
  Object.keys(body).every((name) => Object.hasOwn(checks, name)) &&
  Object.entries(checks).every(([name, isValid]) => isValid(body[name]));

/**
 * The administration pages are web pages that ask the app to make requests with the user's token. The only change
 * that they may make is to give credits or a plan to somebody.
 */
function adminGrant(path: unknown, body: unknown) {
  // A body without a note gets an empty one and can pass, but an explicit null overrides the
  // default and fails. A body that isn't a record is left with only the note, so it lacks the ids
  // and is refused.
  const grant = { note: '', ...(isRecord(body) ? body : {}) };
  // The whole path must match, prefix included; a query string after it is enough to refuse it.
  const kind = GRANTS.find(({ address }) => path === API_PREFIX + address);
  if (!kind?.allowedBodies.some((checks) => passesChecks(grant, checks))) {
    throw new ApiError(400, 'Unsupported administration request');
  }
  // The address comes from the table, not from the page, and has no prefix, like the other
  // addresses given to `post`.
  return { address: kind.address, grant };
}

type Signal = AbortSignal | null;

export const administrationCalls = {
  getAdminUsageCapabilities: (ownerId: string | null, signal?: Signal) =>
    get(`${ADMIN_USAGE}/capabilities`, capabilities, { ownerId, signal }),
  adminUserBrief: (userId: string, ownerId: string | null, signal?: Signal) =>
    get(withQuery(`${ADMIN_USAGE}/user/brief`, { user_id: userId }), userBrief, { ownerId, signal }),
  adminUsageRequest: async (path: unknown, ownerId: string | null, signal?: Signal) =>
    get(adminUsagePath(path), anything, { ownerId, signal }),
  // Being async, it turns a refusal by `adminGrant` into a rejected promise instead of a direct
  // throw.
  adminUsageGrant: async (path: unknown, body: unknown, ownerId: string | null, signal?: Signal) => {
    const { address, grant } = adminGrant(path, body);
    return post(address, grant, anything, { ownerId, signal });
  },
  /** What the file downloader needs. If a download fails with 401, call this again with `forceRefresh`. */
  async adminUsageDownloadOptions(
    path: unknown,
    ownerId: string | null,
    signal?: Signal,
    forceRefresh = false,
  ) {
    const address = adminUsagePath(path, { isDownload: true });
    assertRequestOwner(ownerId, signal);
    await (forceRefresh ? doRefresh() : ensureValidAccessToken());
    // Getting a token takes time, in which the account may change. The check is repeated so that
    // the token read next belongs to the owner who asked.
    assertRequestOwner(ownerId, signal);
    const token = session.getAccessToken();
    if (!token) throw new ApiError(401, 'Session expired');
    return { url: url(address), headers: { Authorization: `Bearer ${token}` } };
  },
};
