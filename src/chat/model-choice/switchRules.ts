import type { OpenChat } from '@/chat/openChat';
import { type ChatSelection, chatEffort, chatModel } from '@/conversations/models/chatModels';
import { timestampMillis } from '@/lib/timestamps';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { applySelection, type PendingSwitch } from './modelChoice';

/** For so long the server remembers a chat at a lower price: another model has to read all of it anew. */
export const SWITCH_CONFIRM_WINDOW_MS = 3_600_000;

const MODEL_SWITCH_ACK_KEY = 'duriv-model-switch-ack';
const EFFORT_SWITCH_ACK_KEY = 'duriv-effort-switch-ack';

export type SwitchKind = 'model' | 'effort';

/** A time that can't be read counts as recent. */
function isRecentlyActive(chat: OpenChat): boolean {
  const last = chat.chatRows.get().at(-1);
  return last !== undefined && !(Date.now() - timestampMillis(last.at) >= SWITCH_CONFIRM_WINDOW_MS);
}

/** Whether a switch is asked about first, since the next message will cost more. */
export function switchConfirmKind(chat: OpenChat, { model, effort }: ChatSelection): SwitchKind | null {
  const current = chat.selection.get();
  if (!isRecentlyActive(chat)) return null;
  if (model !== current.model) return chat.modelAck ? null : 'model';
  const changes = chatEffort(effort, model) !== current.effort;
  // Other engines keep what they have read.
  return changes && chatModel(model).engine === 'claude' && !chat.effortAck ? 'effort' : null;
}

/** The user chose in the picker. */
export function changeSelection(chat: OpenChat, wanted: ChatSelection) {
  const current = chat.selection.get();
  if (wanted.model === current.model && chatEffort(wanted.effort, wanted.model) === current.effort) return;
  const kind = switchConfirmKind(chat, wanted);
  if (!kind) return void applySelection(chat, wanted);
  chat.switchAckChecked.set(false);
  chat.pendingSwitch.set({ ...wanted, effortSwitch: kind === 'effort' });
}

/** The ring around the composer shows. */
export const isUltra = ({ model, effort }: ChatSelection) => chatEffort(effort, model) === 'ultra';

export function confirmModelSwitch(chat: OpenChat, pending: PendingSwitch) {
  chat.pendingSwitch.set(null);
  if (chat.switchAckChecked.get()) {
    chat[pending.effortSwitch ? 'effortAck' : 'modelAck'] = true;
    const key = pending.effortSwitch ? EFFORT_SWITCH_ACK_KEY : MODEL_SWITCH_ACK_KEY;
    keyValueStorage.setItem(key, '1').catch(() => {});
  }
  if (isUltra(pending) && !isUltra(chat.selection.get())) chat.ignite.set(Date.now());
  void applySelection(chat, pending);
}

/** Reads which questions the user no longer wants. Until then they are asked. */
export function readSwitchAcks(chat: OpenChat): undefined {
  const isSet = (key: string) =>
    keyValueStorage.getItem(key).then(
      (value) => value === '1',
      () => false,
    );
  void isSet(MODEL_SWITCH_ACK_KEY).then((on) => {
    chat.modelAck ||= on;
  });
  void isSet(EFFORT_SWITCH_ACK_KEY).then((on) => {
    chat.effortAck ||= on;
  });
}
