import type { LocalDevice } from '@/api/endpoints/devices/computers';
import { type AllowedPlaces, CLOUD, isTicked } from '../run-location/runLocationRules';

type Chat = {
  readonly may: AllowedPlaces;
  readonly online: readonly LocalDevice[];
  readonly offline: readonly LocalDevice[];
  /** Id of the selected computer, even if it is offline; empty for none. */
  readonly chosen: string;
  /** Where the chat runs now: a device id or "cloud". */
  readonly now: string;
};

const idOf = ({ device_id }: LocalDevice) => device_id;

/**
 * Returns which places a chat may use, and where it runs, after `place` was ticked or unticked. At least one
 * place stays ticked.
 */
export function togglePlace(place: string, { may, online, offline, chosen, now }: Chat) {
  const shown = [CLOUD, ...online.map(idOf)];
  const before = shown.filter((key) => isTicked(key, may, now));
  const left = before.includes(place) ? before.filter((key) => key !== place) : [...before, place];
  const ticked = left.length ? left : [CLOUD];
  const cloud = ticked.includes(CLOUD);
  const runsOn = cloud || !ticked.includes(now) ? (shown.find((key) => ticked.includes(key)) ?? CLOUD) : now;
  // Offline computers aren't listed, so their ticks don't change.
  const away = offline.map(idOf).filter((id) => isTicked(id, may, chosen || CLOUD));
  return { allowed: [...ticked.filter((key) => key !== CLOUD), ...away], cloud, runsOn };
}
