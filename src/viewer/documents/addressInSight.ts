import { showUnseenSigns } from '@/lib/unseenSigns';
import { readableAddress } from '@/lib/uriPart';

/** An address as people read it, with all that it takes along. */
export const addressInSight = (address: string): string => showUnseenSigns(readableAddress(address));
