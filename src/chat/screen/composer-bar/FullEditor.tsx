/*
 * Opens the composer's draft in a full-size editor, either to write or to read. FullEditor picks
 * the page, and OpenEditor is mounted only while one is open, so its subscriptions last no longer
 * than that. Text, files and caret live on the chat, not here, so closing the editor loses nothing
 * of the draft.
 */
import { StyleSheet, View } from 'react-native';
import { fileReceiver } from '@/chat/draft/attachmentActions';
import { closePage } from '@/chat/draft/composerPages';
import { applyTyped, selectInComposer, useHasContent } from '@/chat/draft/composerText';
import { useChat } from '@/chat/state/ChatContext';
import { useProcessing } from '@/chat/state/processingFiles';
import { useCallPlace } from '@/chat/voice/callPlace';
import { ComposerFullEditor } from '@/composer/input/ComposerFullEditor';
import { nextFrame } from '@/lib/nextFrame';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { AttachedFiles } from './AttachedFiles';
import { submitComposer } from './submitComposer';
import { usePlaceholder } from './usePlaceholder';

type Page = 'editor' | 'reader';

export function FullEditor() {
  // Any other composer page becomes null here, and nothing is rendered for it.
  const page = useChat().composerPage.use((open) => (open === 'editor' || open === 'reader' ? open : null));
  return page && <OpenEditor page={page} />;
}

function OpenEditor({ page }: { page: Page }) {
  const chat = useChat();
  const placeholder = usePlaceholder();
  const text = chat.draft.use((draft) => draft.text);
  const hasFiles = chat.draft.use(({ files }) => files.length > 0);
  const hasContent = useHasContent(chat);
  const waitsFor = chat.sendWaitsFor.use();
  const isRegenerating = chat.regenerating.use();
  // During a call in this chat neither this flag nor a waiting send blocks sending, but the text
  // must hold more than spaces: "  " trims to nothing and keeps the button off, even with files
  // attached.
  const isBusy = useProcessing(chat) || isRegenerating;
  const isInCall = useCallPlace(chat) === 'here';
  const close = () => closePage(chat, page);
  return (
    <ComposerFullEditor
      visible
      isToRead={page === 'reader'}
      value={text}
      onChangeText={(typed) => applyTyped(chat, typed)}
      caret={chat.composerCaret.get()}
      onCaret={chat.composerCaret.set}
      canSend={isInCall ? text.trim() !== '' : hasContent && !isBusy && !waitsFor}
      onClose={() => {
        // The caret is restored only after the sheet has closed, and focus follows a frame later.
        // Without a stored caret it goes to the end of the text.
        close();
        afterSheetClose(() => {
          selectInComposer(chat, chat.composerCaret.get() ?? text.length);
          nextFrame(() => chat.composerInput?.focus());
        });
      }}
      onSend={() => {
        close();
        submitComposer(chat);
      }}
      editable
      placeholder={placeholder}
      {...fileReceiver(chat)}
    >
      {hasFiles && (
        <View style={styles.files}>
          <AttachedFiles />
        </View>
      )}
    </ComposerFullEditor>
  );
}

const styles = StyleSheet.create({
  files: { paddingHorizontal: 20, paddingVertical: 8 },
});
