import { useChat } from '@/chat/ChatContext';
import { ModelPicker } from '@/composer/model-picker/ModelPicker';
import { changeSelection, switchConfirmKind } from './switchRules';

/** The chat's model and effort, to be changed for what is sent from now on. */
export function ChatModelPicker() {
  const chat = useChat();
  const { model, effort } = chat.selection.use();
  return (
    <ModelPicker
      compact
      model={model}
      reasoningEffort={effort}
      onModeChange={(next, wanted) => changeSelection(chat, { model: next, effort: wanted })}
      confirmsChange={(next, wanted) => switchConfirmKind(chat, { model: next, effort: wanted }) !== null}
      onIgnite={() => chat.ignite.set(Date.now())}
    />
  );
}
