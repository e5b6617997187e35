import { mainlandNetwork } from '@/api/origins/networkHints';
import { network } from '@/platform/network/network';

/** Where data may cost money; what can't be told counts as that. */
export async function isMetered(): Promise<boolean> {
  const state = await network.current().catch(() => null);
  return !state || state.expensive || !['wifi', 'ethernet'].includes(state.type);
}

/** Fast enough for videos as they are stored, which lie abroad for people on the mainland. */
export const isFastRoute = async (): Promise<boolean> => !(await isMetered()) && !mainlandNetwork();
