import { type ComponentProps, memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { changeDraft } from '@/chat/draft/draft';
import { isUltra } from '@/chat/model-and-computer/switchRules';
import { useWaitingMessages } from '@/chat/outbox/chatOutbox';
import { cancelEdit } from '@/chat/sending/editedMessage';
import { useChat } from '@/chat/state/ChatContext';
import { isBotChat } from '@/chat/state/conversationKind';
import { useCallPlace } from '@/chat/voice/callPlace';
import { ComposerDraftBody } from '@/composer/controls/ComposerDraftBody';
import { LineAboveInput } from '@/composer/controls/LineAboveInput';
import { LostFiles } from '@/composer/controls/LostFiles';
import { UltraComposerRing, ultraCardStyle } from '@/composer/controls/UltraComposerRing';
import { isEmpty } from '@/composer/drafts/draft';
import { inlineCopy } from '@/i18n/inlineCopy';
import { useCopy } from '@/i18n/useCopy';
import { releaseSelectionHolds } from '@/render/selectable-text/selectionHold';
import { createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { useFocusRing } from '@/ui/forms/useFocusRing';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { AttachedFiles } from './AttachedFiles';
import { CallPreview, CallToolbar } from './CallControls';
import { ChipRow } from './ChipRow';
import { ComposerInput } from './ComposerInput';
import { ComposerToolbar } from './ComposerToolbar';
import { Dictation } from './Dictation';

export const ComposerCard = memo(function ComposerCard() {
  const chat = useChat();
  const { colors, scheme } = useTheme();
  const styles = createChatLayoutStyles(colors);
  const isWithBots = chat.record.use(isBotChat);
  const ultraOn = chat.selection.use(isUltra) && !isWithBots;
  const ignite = chat.ignite.use();
  const { ring, listeners } = useFocusRing({ onFocus: releaseSelectionHolds });
  return (
    <View role="group" style={[styles.assistantComposerCard, ultraOn ? ultraCardStyle(scheme) : ring]}>
      {ultraOn && (
        <UltraComposerRing ignite={ignite} outset={scheme === 'dark' ? StyleSheet.hairlineWidth : 0} />
      )}
      <CardBody {...listeners} />
    </View>
  );
});

/** A component of its own, so that the focus ring doesn't redraw it. */
const CardBody = memo(function CardBody(focus: ComponentProps<typeof ComposerInput>) {
  const chat = useChat();
  const styles = createChatLayoutStyles(useTheme().colors);
  const isInCall = useCallPlace(chat) === 'here';
  const isRecording = chat.takePhase.use((phase) => phase !== 'idle');
  return (
    <>
      <AboveInput />
      <View style={styles.assistantComposerBody}>
        <View style={styles.composerFrame}>
          <ComposerDraftBody hidden={isRecording}>
            <CallPreview />
            <ComposerInput {...focus} />
            {isInCall ? <CallToolbar /> : <ComposerToolbar />}
          </ComposerDraftBody>
          <Dictation />
        </View>
      </View>
    </>
  );
});

const COPY = inlineCopy({
  en: { editing: 'Editing queued message' },
  'zh-CN': { editing: '正在编辑排队的消息' },
  'zh-TW': { editing: '正在編輯排隊的訊息' },
});

function AboveInput() {
  const chat = useChat();
  const copy = useCopy(COPY);
  const { colors } = useTheme();
  const quote = chat.draft.use((draft) => draft.replyTo);
  // An app to improve is shown above the card, not in it.
  const hasNothingAbove = chat.draft.use((draft) => isEmpty({ ...draft, text: '', pendingApp: null }));
  const editedId = chat.draft.use((draft) => draft.edits);
  const isEditing = useWaitingMessages(chat).some(
    ({ id, status }) => id === editedId && status === 'editing',
  );
  const lostFiles = chat.draft.use((draft) => draft.lostFiles);
  if (hasNothingAbove && !isEditing && !lostFiles.length) return null;
  return (
    <View style={createChatLayoutStyles(colors).composerAbove}>
      {isEditing && (
        <LineAboveInput icon="create-outline" text={copy.editing} onCancel={() => cancelEdit(chat)} />
      )}
      <AttachedFiles />
      <LostFiles names={lostFiles} changeDraft={(change) => changeDraft(chat, change)} />
      {quote && (
        <LineAboveInput
          icon="return-down-forward-outline"
          text={quote.text}
          onCancel={() => changeDraft(chat, { replyTo: null })}
        />
      )}
      <ChipRow />
    </View>
  );
}
