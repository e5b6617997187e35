import { appSiteOn } from '@/api/origins/networkHints';
import type { ThreadItem } from '@/api/records/threads';
import { ApiError } from '@/api/request/apiError';
import { cnSite } from '@/conversations/models/mainlandSite';

/** Whether the chat is stored in the mainland region, which lacks some features. */
export const keptAtMainlandSite = (thread: Pick<ThreadItem, 'storage_region'> | null | undefined): boolean =>
  appSiteOn() && thread?.storage_region === 'cn';

/** Whether choosing this model would move the chat out of the mainland region, which has few models. */
export function leavesMainlandSite(
  thread: Pick<ThreadItem, 'storage_region'> | null | undefined,
  model: string,
): boolean {
  const [engine] = model.split(':');
  return keptAtMainlandSite(thread) && engine !== 'deepseek' && !(engine === 'palvu' && cnSite());
}

/** Whether the error means that only the other region (mainland or international) offers the feature. */
export const notServedHere = (error: unknown): boolean =>
  appSiteOn() && error instanceof ApiError && error.status === 404 && error.code === 'NOT_AVAILABLE_HERE';
