import type { LocalDevice } from '@/api/endpoints/devices/computers';
import { type AllowedPlaces, CLOUD, isTicked } from '../run-location/runLocationRules';

type ChatComputers = {
  readonly allowed: AllowedPlaces;
  readonly online: readonly LocalDevice[];
  readonly offline: readonly LocalDevice[];
  /** Id of the selected computer, even if it is offline; empty for none. */
  readonly chosenId: string;
  /** Where the chat runs now: a device id or "cloud". */
  readonly runPlace: string;
};

const idOf = ({ device_id }: LocalDevice) => device_id;

/**
 * Returns which places a chat may use, and where it runs, after the place `toggled` (a device id or "cloud") was
 * ticked or unticked. If nothing is left, the cloud computer is ticked. While the cloud computer is ticked, the
 * chat runs there.
 */
export function togglePlace(toggled: string, chat: ChatComputers) {
  const { allowed, online, offline, chosenId, runPlace } = chat;
  const before = [CLOUD, ...online.map(idOf)].filter((key) => isTicked(key, allowed, runPlace));
  const after = before.includes(toggled) ? before.filter((key) => key !== toggled) : [...before, toggled];
  const cloud = after.includes(CLOUD) || !after.length;
  const computers = after.filter((key) => key !== CLOUD);
  // Offline computers can't be ticked or unticked.
  const offlineComputers = offline.map(idOf).filter((id) => isTicked(id, allowed, chosenId || CLOUD));
  const firstComputer = online.map(idOf).find((id) => computers.includes(id));
  const computer = computers.includes(runPlace) ? runPlace : firstComputer;
  return {
    allowed: [...computers, ...offlineComputers],
    cloud,
    runsOn: cloud ? CLOUD : (computer ?? CLOUD),
  };
}
