import { computerChoice } from '@/api/endpoints/devices/computers';
import { parseJson } from '@/lib/parseJson';
import { createQueue } from '@/lib/queue';
import { flag, id, type Read, record, text } from '@/lib/readers';
import { createStore } from '@/lib/store';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

const readComputer = record({ device_id: id, name: text });
/** `chatOnly`: the choice doesn't become the default for new chats. */
const readUnsaved = record({}, { ...computerChoice, chatOnly: flag });
const readRest = record({}, { cloud: flag, unsaved: readUnsaved });

export type ChosenComputer = Read<typeof readComputer>;
type UnsavedComputers = Read<typeof readUnsaved>;

/** Where a chat's replies run. Without `device` and `cloud`, the user has chosen nothing. */
export type LocalDeviceSelection = {
  readonly device: ChosenComputer | null;
  readonly cloud?: true;
  /** The computers that the chat may use, kept here until the server has saved them. */
  readonly unsaved?: UnsavedComputers;
  readonly ready: boolean;
  readonly changed?: true;
};

const PREFIX = 'duriv-local-device:';
const DRAFT = 'draft:';
const UNREAD: LocalDeviceSelection = { device: null, ready: false };
const NONE: LocalDeviceSelection = { device: null, ready: true };

const selections = createStore<ReadonlyMap<string, LocalDeviceSelection>>(new Map());
/**
 * Storage calls run one at a time, so that a choice of the previous account is never written after its data
 * was cleared.
 */
const inTurn = createQueue();
/**
 * Counts changes to all chats at once. A value that was read from the storage before such a change is
 * outdated.
 */
let bulkChanges = 0;

/** Key of a new chat until it has a conversation id. The choice for a new chat isn't stored. */
export const newDraftKey = (): string => `${DRAFT}${Date.now()}:${Math.random()}`;
export const isDraftKey = (key: string) => key.startsWith(DRAFT);

export const localDeviceSelectionOf = (key: string): LocalDeviceSelection =>
  selections.get().get(key) ?? UNREAD;

export const useLocalDeviceSelection = (key: string): LocalDeviceSelection =>
  selections.use((all) => all.get(key) ?? UNREAD);

export const subscribeLocalDeviceSelections = selections.subscribe;

function readStored(text: string | null): LocalDeviceSelection {
  const value = parseJson(text ?? '');
  const { cloud, unsaved } = readRest(value) ?? {};
  const device = readComputer(value) ?? null;
  return {
    ...NONE,
    device: device && { device_id: device.device_id, name: device.name },
    ...(!device && cloud && { cloud }),
    ...(unsaved && { unsaved }),
  };
}

async function store(storageKey: string, { device, cloud, unsaved }: LocalDeviceSelection) {
  if (!device && !cloud && !unsaved) return keyValueStorage.removeItem(storageKey);
  const kept = { ...(device ?? (cloud && { cloud })), ...(unsaved && { unsaved }) };
  return keyValueStorage.setItem(storageKey, JSON.stringify(kept));
}

function put(key: string, selection: LocalDeviceSelection) {
  selections.set(new Map(selections.get()).set(key, selection));
}

function change(key: string, selection: LocalDeviceSelection) {
  put(key, selection);
  if (isDraftKey(key)) return;
  // Writes the choice as it is when the write begins, so that quick changes don't need a write each.
  void inTurn(() => store(PREFIX + key, localDeviceSelectionOf(key))).catch(() => {});
}

export async function openLocalDeviceSelection(key: string): Promise<void> {
  if (localDeviceSelectionOf(key).ready) return;
  if (isDraftKey(key)) return put(key, NONE);
  const before = bulkChanges;
  const stored = await inTurn(() => keyValueStorage.getItem(PREFIX + key)).catch(() => null);
  if (localDeviceSelectionOf(key).ready) return;
  if (before !== bulkChanges) return openLocalDeviceSelection(key);
  put(key, readStored(stored));
}

type Choice = Pick<LocalDeviceSelection, 'device' | 'cloud'>;

const isSameChoice = (one: Choice, other: Choice) =>
  one.device?.device_id === other.device?.device_id &&
  one.device?.name === other.device?.name &&
  one.cloud === other.cloud;

function choose(key: string, choice: Choice) {
  const { ready, unsaved } = localDeviceSelectionOf(key);
  if (ready && isSameChoice(localDeviceSelectionOf(key), choice)) return;
  change(key, { ready: true, changed: true, ...choice, ...(unsaved && { unsaved }) });
}

/** Null clears the computer, but keeps an explicit choice of the cloud computer. */
export function setLocalDeviceSelection(key: string, computer: ChosenComputer | null) {
  if (computer) choose(key, { device: { device_id: computer.device_id, name: computer.name } });
  else if (!localDeviceSelectionOf(key).cloud) choose(key, { device: null });
}

export const chooseCloudSelection = (key: string) => choose(key, { device: null, cloud: true });

/**
 * `unsaved` holds what the user has ticked. `computer` is where the chat now runs; null for the cloud
 * computer.
 */
export function tickComputers(key: string, unsaved: UnsavedComputers, computer: ChosenComputer | null) {
  const device = computer && { device_id: computer.device_id, name: computer.name };
  change(key, { ready: true, changed: true, device, ...(!device && { cloud: true }), unsaved });
}

/** Keeps a choice until the server has saved it; call with null then. */
export function keepUnsavedComputers(key: string, computers: UnsavedComputers | null) {
  const { unsaved: _, ...others } = localDeviceSelectionOf(key);
  change(key, { ...others, ready: true, ...(computers && { unsaved: computers }) });
}

const adopted = new Map<string, string>();

/** A new chat may get its conversation id, and with it another key, while a computer is being connected. */
export const selectionKeyNow = (key: string): string => adopted.get(key) ?? key;

export function adoptDraftSelection(draftKey: string, conversationId: string) {
  adopted.set(draftKey, conversationId);
  const draft = selections.get().get(draftKey);
  if (draft?.changed || draft?.unsaved) change(conversationId, draft);
  forgetDraftSelection(draftKey);
}

function forgetDraftSelection(draftKey: string) {
  const others = new Map(selections.get());
  if (others.delete(draftKey)) selections.set(others);
}

async function changeAll(edit: (selection: LocalDeviceSelection) => LocalDeviceSelection): Promise<void> {
  bulkChanges += 1;
  selections.set(new Map([...selections.get()].map(([key, selection]) => [key, edit(selection)])));
  await inTurn(async () => {
    for (const key of await storedKeys()) {
      const stored = readStored(await keyValueStorage.getItem(key));
      const edited = edit(stored);
      if (edited !== stored) await store(key, edited);
    }
  }).catch(() => {});
}

const storedKeys = async () => (await keyValueStorage.getAllKeys()).filter((key) => key.startsWith(PREFIX));

export const forgetDeviceSelections = (deviceId: string): Promise<void> =>
  changeAll((selection) =>
    selection.device?.device_id === deviceId ? { ...selection, device: null, changed: true } : selection,
  );

export const renameDeviceSelections = (deviceId: string, name: string): Promise<void> =>
  changeAll((selection) =>
    selection.device?.device_id === deviceId && selection.device.name !== name
      ? { ...selection, device: { device_id: deviceId, name } }
      : selection,
  );

/** Call when the account changes. Open chats lose their choice, too. */
export async function clearLocalDeviceSelections(): Promise<void> {
  bulkChanges += 1;
  selections.set(new Map([...selections.get().keys()].map((key) => [key, NONE])));
  await inTurn(async () => keyValueStorage.removeMany(await storedKeys()));
}
