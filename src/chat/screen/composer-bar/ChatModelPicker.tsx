import { changeSelection, switchConfirmKind } from '@/chat/model-and-computer/switchRules';
import { useChat } from '@/chat/state/ChatContext';
import { ModelPicker } from '@/composer/model-picker/ModelPicker';

export function ChatModelPicker() {
  const chat = useChat();
  const { model, effort } = chat.selection.use();
  return (
    <ModelPicker
      compact
      model={model}
      reasoningEffort={effort}
      onModeChange={(newModel, newEffort) => changeSelection(chat, { model: newModel, effort: newEffort })}
      confirmsChange={(newModel, newEffort) =>
        switchConfirmKind(chat, { model: newModel, effort: newEffort }) !== null
      }
      // Starts the light that runs around the composer.
      onIgnite={() => chat.ignite.set(Date.now())}
    />
  );
}
