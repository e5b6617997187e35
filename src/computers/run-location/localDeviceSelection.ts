import { computerChoice } from '@/api/endpoints/devices/computers';
import { parseJson } from '@/lib/parseJson';
import { createQueue } from '@/lib/queue';
import { flag, id, type Read, record, text } from '@/lib/readers';
import { createStore } from '@/lib/store';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

const readComputer = record({ device_id: id, name: text });
/** `chatOnly`: the choice doesn't become the default for new chats. */
const readUnsaved = record({}, { ...computerChoice, chatOnly: flag });
const readChoice = record({}, { cloud: flag, unsaved: readUnsaved });

export type ChosenComputer = Read<typeof readComputer>;
type UnsavedComputers = Read<typeof readUnsaved>;

/** Where a chat's replies run: on `device`; if that is null, on the cloud computer. */
export type LocalDeviceSelection = {
  readonly device: ChosenComputer | null;
  /** The user has chosen the cloud computer. Otherwise it is only the default. */
  readonly cloud?: true;
  /** The computers that the chat may use, kept here until the server has saved them. */
  readonly unsaved?: UnsavedComputers;
  /** False until the stored choice has been read. */
  readonly ready: boolean;
  /** The user has chosen something since the app started. */
  readonly changed?: true;
};

const PREFIX = 'duriv-local-device:';
const DRAFT = 'draft:';
const NOT_LOADED: LocalDeviceSelection = { device: null, ready: false };
const NONE: LocalDeviceSelection = { device: null, ready: true };

const selections = createStore<ReadonlyMap<string, LocalDeviceSelection>>(new Map());
/**
 * Storage calls run one at a time, so that a choice of the previous account is never written after its data
 * was cleared.
 */
const queueStorageCall = createQueue();
/**
 * Counts changes to all chats at once. A value that was read from the storage before such a change is
 * outdated.
 */
let bulkChanges = 0;

/** Key of a new chat until it has a conversation id. The choice for a new chat isn't stored. */
export const newDraftKey = (): string => `${DRAFT}${Date.now()}:${Math.random()}`;
export const isDraftKey = (key: string) => key.startsWith(DRAFT);

export const localDeviceSelectionOf = (key: string): LocalDeviceSelection =>
  selections.get().get(key) ?? NOT_LOADED;

export const useLocalDeviceSelection = (key: string): LocalDeviceSelection =>
  selections.use((all) => all.get(key) ?? NOT_LOADED);

export const subscribeLocalDeviceSelections = selections.subscribe;

function readStored(text: string | null): LocalDeviceSelection {
  const value = parseJson(text ?? '');
  const { cloud, unsaved } = readChoice(value) ?? {};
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
  const stored = { ...(device ?? (cloud && { cloud })), ...(unsaved && { unsaved }) };
  return keyValueStorage.setItem(storageKey, JSON.stringify(stored));
}

function setSelection(key: string, selection: LocalDeviceSelection) {
  selections.set(new Map(selections.get()).set(key, selection));
}

function setAndStore(key: string, selection: LocalDeviceSelection) {
  setSelection(key, selection);
  if (isDraftKey(key)) return;
  // Writes the choice as it is when the write begins, so that quick changes don't need a write each.
  void queueStorageCall(() => store(PREFIX + key, localDeviceSelectionOf(key))).catch(() => {});
}

/** Call when a chat opens. Reads its stored choice. */
export async function openLocalDeviceSelection(key: string): Promise<void> {
  if (localDeviceSelectionOf(key).ready) return;
  if (isDraftKey(key)) return setSelection(key, NONE);
  const before = bulkChanges;
  const stored = await queueStorageCall(() => keyValueStorage.getItem(PREFIX + key)).catch(() => null);
  if (localDeviceSelectionOf(key).ready) return;
  const isOutdated = bulkChanges !== before;
  if (isOutdated) return openLocalDeviceSelection(key);
  setSelection(key, readStored(stored));
}

type Choice = Pick<LocalDeviceSelection, 'device' | 'cloud'>;

const isSameChoice = (one: Choice, other: Choice) =>
  one.device?.device_id === other.device?.device_id &&
  one.device?.name === other.device?.name &&
  one.cloud === other.cloud;

function choose(key: string, choice: Choice) {
  const { ready, unsaved } = localDeviceSelectionOf(key);
  if (ready && isSameChoice(localDeviceSelectionOf(key), choice)) return;
  setAndStore(key, { ready: true, changed: true, ...choice, ...(unsaved && { unsaved }) });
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
  setAndStore(key, { ready: true, changed: true, device, ...(!device && { cloud: true }), unsaved });
}

/** Keeps a choice until the server has saved it; call with null then. */
export function keepUnsavedComputers(key: string, computers: UnsavedComputers | null) {
  const { unsaved: _, ...others } = localDeviceSelectionOf(key);
  setAndStore(key, { ...others, ready: true, ...(computers && { unsaved: computers }) });
}

const conversationIds = new Map<string, string>();

/**
 * Returns the conversation id of a draft key whose chat has got one since. That may happen while a computer is
 * being connected.
 */
export const currentSelectionKey = (key: string): string => conversationIds.get(key) ?? key;

/** Call when a new chat gets its conversation id. */
export function adoptDraftSelection(draftKey: string, conversationId: string) {
  conversationIds.set(draftKey, conversationId);
  const draft = selections.get().get(draftKey);
  if (draft?.changed || draft?.unsaved) setAndStore(conversationId, draft);
  forgetDraftSelection(draftKey);
}

function forgetDraftSelection(draftKey: string) {
  const others = new Map(selections.get());
  if (others.delete(draftKey)) selections.set(others);
}

/** Edits the choices of all chats, in memory and in the storage. */
async function changeAll(edit: (selection: LocalDeviceSelection) => LocalDeviceSelection): Promise<void> {
  bulkChanges += 1;
  selections.set(new Map([...selections.get()].map(([key, selection]) => [key, edit(selection)])));
  await queueStorageCall(async () => {
    for (const key of await storedKeys()) {
      const stored = readStored(await keyValueStorage.getItem(key));
      const edited = edit(stored);
      if (edited !== stored) await store(key, edited);
    }
  }).catch(() => {});
}

const storedKeys = async () => (await keyValueStorage.getAllKeys()).filter((key) => key.startsWith(PREFIX));

/** Call when a computer was removed from the account. */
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
  await queueStorageCall(async () => keyValueStorage.removeMany(await storedKeys()));
}
