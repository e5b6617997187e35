/*
 * Edits the same draft as the small composer on the whole screen. Typing goes through takeTyped,
 * so closing loses nothing, and sending reads the chat's own draft.
 */
import { useChat } from '@/chat/ChatContext';
import { send } from '@/chat/sending/send';
import { ComposerFullEditor } from '@/composer/input/ComposerFullEditor';
import { takeTyped, useHasContent } from './composerText';
import { usePlaceholder } from './usePlaceholder';

/** The message on the whole screen. */
export function FullEditor() {
  const chat = useChat();
  const placeholder = usePlaceholder();
  const visible = chat.fullEditorOpen.use();
  const text = chat.draft.use((draft) => draft.text);
  const hasContent = useHasContent(chat);
  // map() calls every hook before includes() looks at the results. Stopping at the first true
  // value would change the number of hooks between draws, which React forbids.
  const isBusy = [chat.regenerating, chat.processingFiles, chat.sendAfterUploads, chat.sendWhenReady]
    .map((value) => value.use())
    .includes(true);
  const close = () => chat.fullEditorOpen.set(false);
  return (
    <ComposerFullEditor
      visible={visible}
      value={text}
      onChangeText={(typed) => takeTyped(chat, typed)}
      onClose={close}
      onSend={() => {
        close();
        void send(chat);
      }}
      canSend={hasContent && !isBusy}
      editable
      placeholder={placeholder}
    />
  );
}
