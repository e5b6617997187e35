import type { ConversationComputers, LocalDevice } from '@/api/endpoints/devices/computers';
import { groupComputers } from '../computerLists';

/** Stands for the cloud computer where the others have their ids. */
export const CLOUD = 'cloud';

type Allowed = 'all' | readonly string[] | null;

/** The computers that a chat may use; null as long as nobody has decided. */
export type MayUse = { readonly allowed: Allowed; readonly cloud: boolean | null };

/** The chat's own choice counts, then what the account has chosen last. */
export function mayUse(
  own: ConversationComputers | null | undefined,
  account: (ConversationComputers & { devices?: readonly LocalDevice[] | null }) | null | undefined,
): MayUse {
  const allowed = own?.allowed ?? account?.allowed ?? null;
  // Old choices of a chat say nothing of the cloud: the account's word must not be mixed with them.
  const cloud = own?.cloud ?? (own?.allowed ? null : account?.cloud) ?? null;
  // The last of the allowed computers may have been removed: one place always stays.
  const isNowhere =
    cloud === false && account?.devices?.some(({ device_id }) => keptTick(allowed, device_id)) === false;
  return { allowed, cloud: isNowhere || cloud };
}

const keptTick = (allowed: Allowed, deviceId: string): boolean =>
  deviceId !== '' && (allowed === 'all' || allowed?.includes(deviceId) === true);

/** Servers that say nothing about it list only what is connected. */
export const isOnline = ({ online }: LocalDevice): boolean => online !== false;

const isChosen =
  (chosen: string) =>
  ({ device_id }: LocalDevice) =>
    device_id === chosen;

/** Where the chat runs now: a chosen computer that is offline leaves it to the cloud. */
export const placeNow = (devices: readonly LocalDevice[], chosen: string): string =>
  devices.filter(isOnline).some(isChosen(chosen)) ? chosen : CLOUD;

/** Whether the chat may use a place. As long as nobody has decided, it is where the chat runs now. */
export function isTicked(place: string, { allowed, cloud }: MayUse, now: string): boolean {
  if (cloud !== null) return place === CLOUD ? cloud : keptTick(allowed, place);
  if (place === now) return true;
  return place !== CLOUD && (keptTick(allowed, place) || (allowed === null && now === CLOUD));
}

/** Where a chat has to go on, when it may not stay where it is. Null: it stays. */
export function nextRunLocation(
  { allowed, cloud }: MayUse,
  devices: readonly LocalDevice[],
  chosen: string,
): LocalDevice | typeof CLOUD | null {
  if (cloud === null) return null;
  if (cloud) return chosen ? CLOUD : null;
  const usable = devices.filter(({ device_id }) => keptTick(allowed, device_id));
  const online = usable.filter(isOnline);
  if (online.some(isChosen(chosen))) return null;
  const mayStay = usable.some(isChosen(chosen));
  return online[0] ?? (mayStay ? null : (usable[0] ?? (chosen ? CLOUD : null)));
}

export type RunPlace = {
  /** Of the computer, or "cloud". */
  readonly key: string;
  readonly name: string;
  readonly online: boolean;
};

const CLOUD_PLACE: RunPlace = { key: CLOUD, name: '', online: true };

/** Where a chat may run, first the place where it does. `devices`: null until they are known. */
export function runPlaces(
  may: MayUse,
  devices: readonly LocalDevice[] | null,
  chosen: { readonly device_id: string; readonly name: string } | null,
  language: string,
): readonly RunPlace[] {
  if (!devices) return [chosen ? { key: chosen.device_id, name: chosen.name, online: false } : CLOUD_PLACE];
  const now = placeNow(devices, chosen?.device_id ?? '');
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
