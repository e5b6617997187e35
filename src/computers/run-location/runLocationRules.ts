import type { ConversationComputers, LocalDevice } from '@/api/endpoints/devices/computers';
import { groupComputers } from '../computerLists';

/** Places are told apart by a key: this one for the cloud computer, otherwise the computer's device id. */
export const CLOUD = 'cloud';

type Allowed = 'all' | readonly string[] | null;

/**
 * The places that a chat may use: computers by device id, and whether the cloud computer is allowed. Null means
 * that the user hasn't decided.
 */
export type AllowedPlaces = { readonly allowed: Allowed; readonly cloud: boolean | null };

export function allowedPlaces(
  ofChat: ConversationComputers | null | undefined,
  account: (ConversationComputers & { devices?: readonly LocalDevice[] | null }) | null | undefined,
): AllowedPlaces {
  const allowed = ofChat?.allowed ?? account?.allowed ?? null;
  // A chat's older choices don't mention the cloud computer. The account's default must not be mixed into
  // them.
  const cloud = ofChat?.cloud ?? (ofChat?.allowed ? null : account?.cloud) ?? null;
  const hasComputer = account?.devices?.some(({ device_id }) => isAllowed(allowed, device_id));
  // Without the cloud computer, the chat could run nowhere after its last allowed computer was removed.
  return { allowed, cloud: cloud === false && hasComputer === false ? true : cloud };
}

const isAllowed = (allowed: Allowed, deviceId: string): boolean =>
  deviceId !== '' && (allowed === 'all' || allowed?.includes(deviceId) === true);

/** Older servers don't send `online`, and list only connected computers. */
export const isOnline = ({ online }: LocalDevice): boolean => online !== false;

const hasId =
  (deviceId: string) =>
  ({ device_id }: LocalDevice) =>
    device_id === deviceId;

/** Key of the place where the chat runs now: an offline computer is replaced by the cloud computer. */
export const currentPlace = (devices: readonly LocalDevice[], chosenId: string): string =>
  devices.filter(isOnline).some(hasId(chosenId)) ? chosenId : CLOUD;

/**
 * Whether the picker shows the place as ticked. While the user hasn't decided which places a chat may use, that
 * follows from where the chat runs now.
 */
export function isTicked(key: string, { allowed, cloud }: AllowedPlaces, runPlace: string): boolean {
  if (cloud !== null) return key === CLOUD ? cloud : isAllowed(allowed, key);
  if (key === runPlace) return true;
  if (key === CLOUD) return false;
  // A chat in the cloud computer may use all other computers until the user decides.
  return isAllowed(allowed, key) || (allowed === null && runPlace === CLOUD);
}

/**
 * Returns where the chat must move; null if it may stay. `chosenId` is the id of its computer, or "" for the
 * cloud computer.
 */
export function nextRunLocation(
  { allowed, cloud }: AllowedPlaces,
  devices: readonly LocalDevice[],
  chosenId: string,
): LocalDevice | typeof CLOUD | null {
  if (cloud === null) return null;
  if (cloud) return chosenId ? CLOUD : null;
  const usable = devices.filter(({ device_id }) => isAllowed(allowed, device_id));
  const online = usable.filter(isOnline);
  if (online.some(hasId(chosenId))) return null;
  if (online[0]) return online[0];
  // All allowed computers are offline, so changing between them would help nobody.
  if (usable.some(hasId(chosenId))) return null;
  return usable[0] ?? (chosenId ? CLOUD : null);
}

export type RunPlace = {
  readonly key: string;
  readonly name: string;
  readonly online: boolean;
};

const CLOUD_PLACE: RunPlace = { key: CLOUD, name: '', online: true };

/** The places that a chat may use now, beginning with the one where it runs. */
export function runPlaces(
  allowed: AllowedPlaces,
  devices: readonly LocalDevice[] | null,
  chosen: { readonly device_id: string; readonly name: string } | null,
  language: string,
): readonly RunPlace[] {
  if (!devices) return [chosen ? { key: chosen.device_id, name: chosen.name, online: false } : CLOUD_PLACE];
  const runPlace = currentPlace(devices, chosen?.device_id ?? '');
  const { mine, servers } = groupComputers(devices.filter(isOnline), language);
  const ticked = [
    CLOUD_PLACE,
    ...[...mine, ...servers].map(({ device_id, name }) => ({
      key: device_id,
      name: name ?? '',
      online: true,
    })),
  ].filter(({ key }) => isTicked(key, allowed, runPlace));
  if (!ticked.length) return [CLOUD_PLACE];
  const current = ticked.find(({ key }) => key === runPlace);
  return current ? [current, ...ticked.filter((place) => place !== current)] : ticked;
}
