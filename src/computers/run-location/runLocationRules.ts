import type { ConversationComputers, LocalDevice } from '@/api/endpoints/devices/computers';
import { groupComputers } from '../computerLists';

export const CLOUD = 'cloud';

type Allowed = 'all' | readonly string[] | null;

/** The places that a chat may use. Null means that nobody has decided. */
export type AllowedPlaces = { readonly allowed: Allowed; readonly cloud: boolean | null };

export function allowedPlaces(
  own: ConversationComputers | null | undefined,
  account: (ConversationComputers & { devices?: readonly LocalDevice[] | null }) | null | undefined,
): AllowedPlaces {
  const allowed = own?.allowed ?? account?.allowed ?? null;
  // A chat's older choices don't mention the cloud computer. The account's default must not be mixed into
  // them.
  const cloud = own?.cloud ?? (own?.allowed ? null : account?.cloud) ?? null;
  const hasComputer = account?.devices?.some(({ device_id }) => isAllowed(allowed, device_id));
  // Without the cloud computer, the chat could run nowhere after its last allowed computer was removed.
  return { allowed, cloud: cloud === false && hasComputer === false ? true : cloud };
}

const isAllowed = (allowed: Allowed, deviceId: string): boolean =>
  deviceId !== '' && (allowed === 'all' || allowed?.includes(deviceId) === true);

/** Older servers don't send `online`, and list only connected computers. */
export const isOnline = ({ online }: LocalDevice): boolean => online !== false;

const isChosen =
  (chosen: string) =>
  ({ device_id }: LocalDevice) =>
    device_id === chosen;

export const currentPlace = (devices: readonly LocalDevice[], chosen: string): string =>
  devices.filter(isOnline).some(isChosen(chosen)) ? chosen : CLOUD;

/** While nobody has decided which places a chat may use, the answer follows from where the chat runs now. */
export function isTicked(place: string, { allowed, cloud }: AllowedPlaces, now: string): boolean {
  if (cloud !== null) return place === CLOUD ? cloud : isAllowed(allowed, place);
  if (place === now) return true;
  return place !== CLOUD && (isAllowed(allowed, place) || (allowed === null && now === CLOUD));
}

/**
 * Returns where the chat must move; null if it may stay. `chosen` is the id of its computer, or "" for the
 * cloud computer.
 */
export function nextRunLocation(
  { allowed, cloud }: AllowedPlaces,
  devices: readonly LocalDevice[],
  chosen: string,
): LocalDevice | typeof CLOUD | null {
  if (cloud === null) return null;
  if (cloud) return chosen ? CLOUD : null;
  const usable = devices.filter(({ device_id }) => isAllowed(allowed, device_id));
  const online = usable.filter(isOnline);
  if (online.some(isChosen(chosen))) return null;
  if (online[0]) return online[0];
  // All allowed computers are offline, so changing between them would help nobody.
  if (usable.some(isChosen(chosen))) return null;
  return usable[0] ?? (chosen ? CLOUD : null);
}

export type RunPlace = {
  readonly key: string;
  readonly name: string;
  readonly online: boolean;
};

const CLOUD_PLACE: RunPlace = { key: CLOUD, name: '', online: true };

export function runPlaces(
  may: AllowedPlaces,
  devices: readonly LocalDevice[] | null,
  chosen: { readonly device_id: string; readonly name: string } | null,
  language: string,
): readonly RunPlace[] {
  if (!devices) return [chosen ? { key: chosen.device_id, name: chosen.name, online: false } : CLOUD_PLACE];
  const now = currentPlace(devices, chosen?.device_id ?? '');
  const { mine, servers } = groupComputers(devices.filter(isOnline), language);
  const places = [
    CLOUD_PLACE,
    ...[...mine, ...servers].map(({ device_id, name }) => ({
      key: device_id,
      name: name ?? '',
      online: true,
    })),
  ].filter(({ key }) => isTicked(key, may, now));
  const first = places.find(({ key }) => key === now);
  if (!places.length) return [CLOUD_PLACE];
  return first ? [first, ...places.filter((place) => place !== first)] : places;
}
