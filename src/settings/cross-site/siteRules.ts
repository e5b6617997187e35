import { appSiteOn } from '@/api/origins/networkHints';
import type { ThreadItem } from '@/api/records/threads';
import { ApiError } from '@/api/request/apiError';
import { cnSite } from '@/conversations/models/mainlandSite';

/** The chat is stored at the mainland site, which can't do everything. */
export const keptAtMainlandSite = (thread: Pick<ThreadItem, 'storage_region'> | null | undefined): boolean =>
  appSiteOn() && thread?.storage_region === 'cn';

/** A model that would take the chat out of the mainland site. */
export function leavesMainlandSite(
  thread: Pick<ThreadItem, 'storage_region'> | null | undefined,
  model: string,
): boolean {
  const [engine] = model.split(':');
  return keptAtMainlandSite(thread) && engine !== 'deepseek' && !(engine === 'palvu' && cnSite());
}

/** What was asked for can only be had at the other site. */
export const notServedHere = (error: unknown): boolean =>
  appSiteOn() && error instanceof ApiError && error.status === 404 && error.code === 'NOT_AVAILABLE_HERE';
