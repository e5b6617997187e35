import { useChat } from '@/chat/ChatContext';
import { changeSelection, switchConfirmKind } from '@/chat/model-choice/switchRules';
import { ModelPicker } from '@/composer/model-picker/ModelPicker';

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
