import type { CloudComputer, LocalDevice, LoggedInSite } from '@/api/endpoints/devices/computers';
import type { Translate } from '@/i18n/translation';
import { compareCodeUnits, compareNames } from '@/lib/compareNames';
import { parseTs } from '@/lib/timestamps';
import { isSshServer } from './computerRoutes';

/** Computers report `headless` only while they are online, so their ids are remembered here. */
const seenHeadless = new Set<string>();

export function isServerComputer({ device_id, headless, online, platform }: LocalDevice): boolean {
  if (isSshServer(device_id)) return true;
  if (headless) {
    seenHeadless.add(device_id);
    return true;
  }
  if (!online) return seenHeadless.has(device_id) || platform?.toLowerCase() === 'linux';
  seenHeadless.delete(device_id);
  return false;
}

export const compareComputers = (one: LocalDevice, other: LocalDevice, language = ''): number =>
  compareNames((one.name ?? '').trim(), (other.name ?? '').trim(), language) ||
  compareCodeUnits(one.device_id, other.device_id);

type Grouped<Device> = { mine: Device[]; servers: Device[] };

export function groupComputers<Device extends LocalDevice>(
  devices: readonly Device[],
  language = '',
): Grouped<Device> {
  const groups: Grouped<Device> = { mine: [], servers: [] };
  for (const device of devices) groups[isServerComputer(device) ? 'servers' : 'mine'].push(device);
  const byName = (one: Device, other: Device) => compareComputers(one, other, language);
  return { mine: groups.mine.sort(byName), servers: groups.servers.sort(byName) };
}

export type ComputerTab = {
  readonly key: string;
  readonly label: string;
  /** Empty for the cloud computer. */
  readonly deviceId: string;
};

/** Route parameters of the computer tab; `tab` is "cloud" or "device". */
type ShownComputer = { readonly tab?: string; readonly device_id?: string; readonly name?: string };

/** A shown computer that isn't in `devices`, such as one just unlinked, gets a tab, too. */
export function computerTabs(devices: readonly LocalDevice[], shown: ShownComputer, t: Translate) {
  const deviceId = shown.tab === 'cloud' ? '' : (shown.device_id ?? '');
  const isListed = !deviceId || devices.some((device) => device.device_id === deviceId);
  const listed = isListed ? devices : [...devices, { device_id: deviceId, name: shown.name }];
  const tabs: ComputerTab[] = [
    { key: 'cloud', label: t('computer.cloudComputer'), deviceId: '' },
    ...listed.map(({ device_id, name }) => ({
      key: `device:${device_id}`,
      label: name || t('computer.myComputer'),
      deviceId: device_id,
    })),
  ];
  return { tabs, deviceId, selected: deviceId ? `device:${deviceId}` : 'cloud' };
}

const lastUse = ({ last_used }: LoggedInSite) => parseTs(last_used)?.getTime() ?? 0;

export const sortedSites = (sites: readonly LoggedInSite[]): LoggedInSite[] =>
  [...sites].sort(
    (one, other) => lastUse(other) - lastUse(one) || compareCodeUnits(one.domain, other.domain),
  );

const FRESH_MS = 20_000;

/** Whether data loaded at `readAt` is fresh enough to say that a computer is online or offline. */
export const recentComputerReading = (readAt: number): boolean =>
  readAt > 0 && Date.now() - readAt < FRESH_MS;

/**
 * Returns the chat that the cloud computer works for. Linked computers don't report theirs, so they get
 * `fallback`.
 */
export const computerTaskConversationId = (
  cloud: CloudComputer | null | undefined,
  deviceId: string,
  fallback: string,
): string => (deviceId ? '' : cloud?.active?.conversation_id) || fallback;

const DESKTOPS: readonly unknown[] = ['macos', 'windows'];

export const lastUsedDesktop = (devices: readonly LocalDevice[]): LocalDevice | undefined =>
  devices
    .filter(({ online, platform }) => online !== false && DESKTOPS.includes(platform))
    .sort((one, other) => (other.last_seen ?? 0) - (one.last_seen ?? 0))[0];
