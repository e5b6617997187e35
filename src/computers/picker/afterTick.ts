import type { LocalDevice } from '@/api/endpoints/devices/computers';
import { CLOUD, isTicked, type MayUse } from '../run-location/runLocationRules';

type Chat = {
  readonly may: MayUse;
  /** In the order in which they are shown. */
  readonly online: readonly LocalDevice[];
  readonly offline: readonly LocalDevice[];
  /** The chosen computer, whether or not it is online. Empty: none. */
  readonly chosen: string;
  /** Where the chat runs now. */
  readonly now: string;
};

const idOf = ({ device_id }: LocalDevice) => device_id;

/** What a chat may use, and where it runs, once a place was ticked or its tick taken away. One always stays. */
export function afterTick(place: string, { may, online, offline, chosen, now }: Chat) {
  const shown = [CLOUD, ...online.map(idOf)];
  const before = shown.filter((key) => isTicked(key, may, now));
  const left = before.includes(place) ? before.filter((key) => key !== place) : [...before, place];
  const ticked = left.length ? left : [CLOUD];
  const cloud = ticked.includes(CLOUD);
  const runsOn = cloud || !ticked.includes(now) ? (shown.find((key) => ticked.includes(key)) ?? CLOUD) : now;
  // Nobody sees their ticks now: they stay as they are.
  const away = offline.map(idOf).filter((id) => isTicked(id, may, chosen || CLOUD));
  return { allowed: [...ticked.filter((key) => key !== CLOUD), ...away], cloud, runsOn };
}
