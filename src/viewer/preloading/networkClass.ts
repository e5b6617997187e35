import { mainlandNetwork } from '@/api/origins/networkHints';
import { network } from '@/platform/network/network';

/** Unknown networks count as metered. */
export async function isMetered(): Promise<boolean> {
  const state = await network.current().catch(() => null);
  return !state || state.expensive || !['wifi', 'ethernet'].includes(state.type);
}

/** Whether videos can be streamed in full quality. They are stored abroad, which is slow from mainland China. */
export const isFastRoute = async (): Promise<boolean> => !(await isMetered()) && !mainlandNetwork();
