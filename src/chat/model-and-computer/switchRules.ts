import type { OpenChat } from '@/chat/openChat';
import { type ChatSelection, chatEffort, chatModel } from '@/conversations/models/chatModels';
import { timestampMillis } from '@/lib/timestamps';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { applySelection, type PendingSwitch } from './modelChoice';

/** The server caches a chat for this long. Another model has to read all of it again, which costs more. */
export const SWITCH_CONFIRM_WINDOW_MS = 3_600_000;

const DONT_ASK_KEYS = { model: 'duriv-model-switch-ack', effort: 'duriv-effort-switch-ack' } as const;
type SwitchKind = keyof typeof DONT_ASK_KEYS;

const dontAskAgain: Record<SwitchKind, boolean> = { model: false, effort: false };

function isRecentlyActive(chat: OpenChat): boolean {
  const last = chat.chatRows.get().at(-1);
  if (!last) return false;
  const age = Date.now() - timestampMillis(last.at);
  // A message without a time counts as new.
  return Number.isNaN(age) || age < SWITCH_CONFIRM_WINDOW_MS;
}

export function switchConfirmKind(chat: OpenChat, { model, effort }: ChatSelection): SwitchKind | null {
  const current = chat.selection.get();
  if (!isRecentlyActive(chat)) return null;
  if (model !== current.model) return dontAskAgain.model ? null : 'model';
  const changesEffort = chatEffort(effort, model) !== current.effort;
  // Only Claude models lose their cache when the effort changes.
  return changesEffort && chatModel(model).engine === 'claude' && !dontAskAgain.effort ? 'effort' : null;
}

/** Chooses a model and effort, after a confirmation if that makes the next message expensive. */
export function changeSelection(chat: OpenChat, wanted: ChatSelection) {
  const current = chat.selection.get();
  if (wanted.model === current.model && chatEffort(wanted.effort, wanted.model) === current.effort) return;
  const kind = switchConfirmKind(chat, wanted);
  if (!kind) return void applySelection(chat, wanted);
  chat.pendingSwitch.set({ ...wanted, effortSwitch: kind === 'effort' });
}

export const isUltra = ({ model, effort }: ChatSelection) => chatEffort(effort, model) === 'ultra';

export function confirmModelSwitch(chat: OpenChat, pending: PendingSwitch, neverAskAgain: boolean) {
  chat.pendingSwitch.set(null);
  if (neverAskAgain) {
    const kind = pending.effortSwitch ? 'effort' : 'model';
    dontAskAgain[kind] = true;
    keyValueStorage.setItem(DONT_ASK_KEYS[kind], '1').catch(() => {});
  }
  // A light crosses the composer's border when the highest effort is chosen.
  if (isUltra(pending) && !isUltra(chat.selection.get())) chat.ignite.set(Date.now());
  void applySelection(chat, pending);
}

export function restoreDontAskAgain(): undefined {
  for (const kind of ['model', 'effort'] as const) {
    void keyValueStorage.getItem(DONT_ASK_KEYS[kind]).then(
      (value) => {
        dontAskAgain[kind] ||= value === '1';
      },
      () => {},
    );
  }
}
