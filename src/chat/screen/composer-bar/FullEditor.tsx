import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { fileTaker } from '@/chat/draft/attachmentActions';
import { closePage } from '@/chat/draft/composerPages';
import type { ComposerPage } from '@/chat/draft/composerState';
import { selectInComposer, takeTyped, useHasContent } from '@/chat/draft/composerText';
import { useChat } from '@/chat/state/ChatContext';
import { useProcessing } from '@/chat/state/processingFiles';
import { useCallPlace } from '@/chat/voice/callHere';
import { ComposerFullEditor, WholeTextHeader } from '@/composer/input/ComposerFullEditor';
import { nextFrame } from '@/lib/nextFrame';
import { PressArea } from '@/ui/controls/PressArea';
import { ReadToEnd } from '@/ui/controls/ReadToEnd';
import { useColumn } from '@/ui/layout/contentColumn';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { useSheetTop } from '@/ui/sheets/SheetHeader';
import { StableModal } from '@/ui/sheets/StableModal';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { AttachedFiles } from './AttachedFiles';
import { submitComposer } from './submitComposer';
import { usePlaceholder } from './usePlaceholder';

type Page = 'editor' | 'reader' | 'unread';
const isPage = (open: ComposerPage | null): open is Page =>
  open === 'editor' || open === 'reader' || open === 'unread';

/** The message on the whole screen. While it is closed, typing draws nothing of it. */
export function FullEditor() {
  const page = useChat().composerPage.use((open) => (isPage(open) ? open : null));
  return page && (page === 'unread' ? <UnreadText /> : <OpenEditor page={page} />);
}

/** What stands in the composer, and the ways on from its page. */
function useWholeText(page: Page) {
  const chat = useChat();
  const text = chat.draft.use((draft) => draft.text);
  const hasContent = useHasContent(chat);
  const awaited = chat.sendWaitsFor.use();
  const isRegenerating = chat.regenerating.use();
  const isBusy = useProcessing(chat) || isRegenerating;
  const isInCall = useCallPlace(chat) === 'here';
  const close = () => closePage(chat, page);
  return {
    text,
    canSend: isInCall ? text.trim() !== '' : hasContent && !isBusy && !awaited,
    /** Back to the composer, where it is written on. */
    onClose() {
      close();
      afterSheetClose(() => {
        selectInComposer(chat, chat.composerCaret.get() ?? text.length);
        nextFrame(() => chat.composerInput?.focus());
      });
    },
    onSend() {
      close();
      submitComposer(chat);
    },
  };
}

/** What others have worded goes out once its end was on screen. Who touches it writes on. */
function UnreadText() {
  const { text, canSend, onClose, onSend } = useWholeText('unread');
  const [isRead, setRead] = useState(false);
  const { colors } = useTheme();
  const top = useSheetTop();
  const { bottom } = useSafeAreaInsets();
  return (
    <StableModal
      animationType="slide"
      unasked="to-read"
      accessibilityLabel={usePlaceholder()}
      onRequestClose={onClose}
    >
      <View style={[styles.fill, { backgroundColor: colors.bg, paddingTop: top, paddingBottom: bottom }]}>
        <WholeTextHeader onClose={onClose} onSend={onSend} canSend={canSend && isRead} />
        <ReadToEnd isRead={isRead} onRead={setRead} style={[styles.fill, useColumn()]}>
          <PressArea accessibilityRole="none" onPress={onClose} style={styles.words}>
            <Text style={[styles.text, { color: colors.text }]}>{text}</Text>
          </PressArea>
        </ReadToEnd>
      </View>
    </StableModal>
  );
}

function OpenEditor({ page }: { page: 'editor' | 'reader' }) {
  const chat = useChat();
  const placeholder = usePlaceholder();
  const hasFiles = chat.draft.use(({ files }) => files.length > 0);
  const { text, ...ways } = useWholeText(page);
  return (
    <ComposerFullEditor
      visible
      isToRead={page === 'reader'}
      value={text}
      onChangeText={(typed) => takeTyped(chat, typed)}
      caret={chat.composerCaret.get()}
      onCaret={chat.composerCaret.set}
      {...ways}
      editable
      placeholder={placeholder}
      {...fileTaker(chat)}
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
  fill: { flex: 1 },
  files: { paddingHorizontal: 20, paddingVertical: 8 },
  words: { paddingHorizontal: 20, paddingTop: 6, paddingBottom: 14 },
  text: { fontSize: 16, lineHeight: 24 },
});
