import { displayUri } from './fileSystem';

const LOOKED_AT = 1024;
const LISTS_ADDRESSES = '#EXTM3U';
/** Every player says at once that it can't play it. */
const NOTHING = 'data:,';

async function startOf(address: string): Promise<string> {
  const answer = await fetch(address, { headers: { Range: `bytes=0-${LOOKED_AT - 1}` } });
  const reader = answer.body?.getReader();
  const piece = await reader?.read();
  reader?.cancel().catch(() => {});
  return new TextDecoder().decode(piece?.value?.subarray(0, LOOKED_AT));
}

/**
 * The address from which the browser plays a sound or video. Under any name it would also play a list of addresses, and
 * other sites would learn that a file was opened.
 */
export async function playableAddress(uri: string): Promise<string> {
  const address = await displayUri(uri);
  // Sites that don't let it be read are only asked when the user wants to hear or see something there.
  const start = await startOf(address).catch(() => '');
  return start.includes(LISTS_ADDRESSES) ? NOTHING : address;
}
