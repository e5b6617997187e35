import { phoneHold } from '@/api/records/phoneHold';
import { path, withQuery } from '@/api/request/callPaths';
import { type CallOptions, get, put, remove } from '@/api/request/calls';
import { anything, either, flag, id, list, number, oneOf, type Read, record, text } from '@/lib/readers';

const CLEANUP_TIMEOUT_MS = 120_000;
const amount = either(number, text);
/** How many units of an amount make one credit. Servers send one of the two names. */
const creditUnit = { credit_unit: amount, unit: amount };

const storageItem = record(
  { id },
  {
    /** "file", "attachment", "note", "history_import", "imported_chat" or "app". */
    kind: text,
    name: text,
    bytes: amount,
    mime: text,
    updated_at: text,
    folder: text,
    chat_id: id,
  },
);
export type StorageItem = Read<typeof storageItem>;

const storageUsage = record(
  {},
  {
    used_bytes: amount,
    limit_bytes: amount,
    remaining_bytes: amount,
    files_bytes: amount,
    apps_bytes: amount,
    file_items: list(storageItem),
    app_items: list(storageItem),
  },
);
export type StorageUsage = Read<typeof storageUsage>;

const removedItems = {
  chats: number,
  files: number,
  bytes: number,
  workspace: record({}, { items: number }),
};
const autoCleanup = record(
  {},
  {
    /** Chats and files are deleted after this many days without use; 0: never. */
    days: number,
    choices: list(number),
    /** `freed`: everything that was removed so far; `cleaned`: by this change of `days`; `preview`: would be removed. */
    freed: record({}, removedItems),
    cleaned: record({}, removedItems),
    preview: record({}, { days: number, ...removedItems }),
  },
);
export type AutoCleanupState = Read<typeof autoCleanup>;

const usageItem = record(
  { id },
  {
    category: text,
    title: text,
    created_at: text,
    credits: amount,
    ...creditUnit,
    gift: record(
      {},
      {
        id,
        direction: oneOf('sent', 'received', 'returned'),
        status: oneOf('pending', 'claimed', 'cancelled'),
        /** Given by the service, not by another user. */
        grant: flag,
        amount,
        asset: text,
      },
    ),
    referral: flag,
  },
);
export type CreditUsageItem = Read<typeof usageItem>;

const usagePage = record({}, { items: list(usageItem), next_offset: number });

const balance = record(
  {},
  {
    subscription_tier: text,
    unlimited: flag,
    auto_refill: flag,
    month_grant: amount,
    month_used: amount,
    ...creditUnit,
    /** The credits of the current period, which may be a week. Missing: the account has no such limit. */
    allowance_grant: amount,
    allowance_used: amount,
    allowance_period: text,
    allowance_resets_at: text,
    /** Despite its name an amount of credits: extra ones, spent after the allowance. */
    topup_token_balance: amount,
    subscription_expires_at: text,
    free_credit_hold: phoneHold,
    /** The reward for verifying a phone number: a free week of a plan, or this many credits. */
    verify_trial: flag,
    verify_credits: amount,
    requires_subscription: flag,
    invite_credits: amount,
    tokens_used: amount,
  },
);
export type Balance = Read<typeof balance>;

export const usageCalls = {
  getStorageUsage: (opts?: CallOptions) => get('/me/storage-usage', storageUsage, opts),
  deleteStorageAttachment: (attachmentId: string, opts?: CallOptions) =>
    remove(path`/me/storage-usage/attachments/${attachmentId}`, anything, opts),
  deleteHistoryImport: (importId: string, opts?: CallOptions) =>
    remove(path`/history-imports/${importId}`, anything, opts),
  /** With `days`, the answer has a `preview` for that period. */
  getAutoCleanup: (days?: number | null, opts?: CallOptions) =>
    get(withQuery('/me/auto-cleanup', { days: days || undefined }), autoCleanup, opts),
  setAutoCleanup: (days: number, opts?: CallOptions) =>
    put('/me/auto-cleanup', { days }, autoCleanup, { timeoutMs: CLEANUP_TIMEOUT_MS, ...opts }),
  getCreditUsageHistory: (offset = 0, limit = 40, opts?: CallOptions) =>
    get(
      withQuery('/payment/usage-history', { offset, limit, include_gifts: true, include_referrals: true }),
      usagePage,
      opts,
    ),
  getBalance: (opts?: CallOptions) => get('/payment/balance', balance, opts),
};
