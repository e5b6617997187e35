import type { User } from '@/api/session/user';
import type { ChatParameters } from '@/chat/opening/chatIdentity';
import { type ChatSelection, chatEffort, chatModel } from '@/conversations/models/chatModels';
import { createStore } from '@/lib/store';

type StoredSelection = { readonly model?: string | null; readonly effort?: string | null };

/** Whatever was stored once, as what it means today. */
export const normalizeSelection = ({ model, effort }: StoredSelection): ChatSelection => ({
  model: chatModel(model).value,
  effort: chatEffort(effort, model),
});

export function modelState(user: User, { sendModel, sendEffort }: ChatParameters) {
  const accountDefault = normalizeSelection({
    model: user.preferred_model,
    effort: user.preferred_reasoning_effort,
  });
  const wanted = sendModel ? normalizeSelection({ model: sendModel, effort: sendEffort }) : null;
  return {
    selection: createStore(wanted ?? accountDefault),
    defaultSelectionRef: accountDefault,
    /** Steps with each change: late answers to older questions change nothing. */
    selectionGenRef: 0,
    hadOpenSelectionRef: wanted !== null,
    /** The conversation whose model was chosen on this screen. */
    localSelectionChatRef: null as string | null,
    /** The user doesn't want to be asked again. */
    modelAckRef: false,
    effortAckRef: false,
    pendingSwitch: createStore<(ChatSelection & { effortSwitch: boolean }) | null>(null),
    switchAckChecked: createStore(false),
    /** When the ring around the composer lit up last. */
    ignite: createStore(0),
  };
}
