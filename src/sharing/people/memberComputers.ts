/*
 * Turns the server's record of a chat's computers into a choice, changes that choice and lists it
 * as rows for display. The functions change nothing in place and return new values, so a caller
 * can keep the earlier choice to go back to.
 */
import type { MemberComputers } from '@/api/endpoints/people/chatMembers';
import { fmtShare, sharePanelT } from '../texts/shareTexts';

/** Computers that members of a chat may use; `devices` holds their ids. */
export type ComputerChoice = { readonly cloud: boolean; readonly devices: readonly string[] };

export type ComputerRow = { id: string; name: string; online: boolean; isCloud: boolean; isShared: boolean };

/**
 * Stands in the same place as device ids, so one id is enough to toggle any row.
 */
const CLOUD = 'cloud';
const NONE: ComputerChoice = { cloud: false, devices: [] };

const choiceOf = (record: {
  cloud?: boolean | null;
  devices?: readonly string[] | null;
}): ComputerChoice => ({
  cloud: record.cloud === true,
  devices: record.devices ?? [],
});

/** If no choice is saved, the server's suggestion is only used for a chat without members. */
export function initialChoice(record: MemberComputers, hasMembers: boolean): ComputerChoice {
  // A saved choice counts even if it shares nothing.
  if (record.set) return choiceOf(record);
  return hasMembers ? NONE : choiceOf(record.default ?? NONE);
}

export const sharesAny = ({ cloud, devices }: ComputerChoice) => cloud || devices.length > 0;

export function withToggled({ cloud, devices }: ComputerChoice, id: string): ComputerChoice {
  if (id === CLOUD) return { cloud: !cloud, devices };
  return { cloud, devices: devices.includes(id) ? devices.filter((one) => one !== id) : [...devices, id] };
}

/**
 * The cloud comes first and is shown as online. A chosen device that the record doesn't list gets
 * no row, but stays in the choice.
 */
export const computerRows = (
  { computers }: MemberComputers,
  { cloud, devices }: ComputerChoice,
  cloudName: string,
): readonly ComputerRow[] => [
  { id: CLOUD, name: cloudName, online: true, isCloud: true, isShared: cloud },
  ...(computers ?? []).map(({ device_id, name, online }) => ({
    id: device_id,
    name: name ?? '',
    online: online === true,
    isCloud: false,
    isShared: devices.includes(device_id),
  })),
];

export function sharedNames(rows: readonly ComputerRow[]): string {
  const texts = sharePanelT();
  const names = rows.filter(({ isShared }) => isShared).map(({ name }) => name);
  // The default applies if nothing is shared. With three shared computers the text gets the first
  // name, n = 3 and more = 2.
  const [name = texts.computersNone] = names;
  return names.length > 1
    ? fmtShare(texts.computersSome, { name, n: names.length, more: names.length - 1 })
    : name;
}
