/*
 * Lets the user edit a sent prompt in place and regenerate the reply from it. The field is
 * controlled: each change is written to `chat.editTarget` and comes back as the `text` prop, so
 * the draft lives in the chat and not in the component. Setting the target to null ends the edit,
 * whether by cancelling, discarding or saving; saving then starts the regeneration.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { EditTarget } from '@/chat/draft/unsavedEdit';
import { unsavedEdit } from '@/chat/draft/unsavedEdit';
import { fitPromptEditor } from '@/chat/scrolling/fitPromptEditor';
import { editedReplyId, regenerate } from '@/chat/sending/regenerateReply';
import { useChat } from '@/chat/state/ChatContext';
import { useIsLive } from '@/chat/state/run';
import { useTranslation } from '@/i18n/translation';
import { selectInput } from '@/platform/screen/inputSelection';
import { keyboard } from '@/platform/screen/keyboard';
import { useBackCloses } from '@/platform/screen/layers';
import { composerTypingProps } from '@/ui/chatLayoutStyles';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { keepTouch } from '@/ui/controls/keepTouch';
import { PillButton } from '@/ui/controls/PillButton';
import { MAX_FIELD_HEIGHT } from '@/ui/forms/formStyles';
import { useFocusRing } from '@/ui/forms/useFocusRing';
import { DiscardSheet } from '@/ui/sheets/DiscardSheet';
import { TextInput, type TextInputHandle } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

type PromptEditorProps = {
  initialText: string;
  text: string;
  /**
   * Besides being shown, an error allows unchanged text to be saved.
   */
  error?: string;
  busy?: boolean;
  onChangeText: (text: string) => void;
  onCancel: () => void;
  onSave: (text: string) => void;
};

export function PromptEditor({
  initialText,
  text,
  error,
  busy = false,
  onChangeText,
  onCancel,
  onSave,
}: PromptEditorProps) {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const { ring, listeners } = useFocusRing();
  // Outer spaces don't count as a change: with 'Hi' as the initial text, 'Hi ' can't be saved
  // unless there is an error, and '   ' can't be saved at all. `onSave` also gets the trimmed
  // form.
  const trimmedText = text.trim();
  const field = useRef<TextInputHandle>(null);
  // An effect event reads the current text without being a dependency. The effect below thus runs
  // on mount only; if it ran for each change, the caret would jump to the end while the user types
  // in the middle.
  const putCaretAtEnd = useEffectEvent(() => field.current && selectInput(field.current, text.length));
  // Browsers put the caret at the start.
  useEffect(() => void putCaretAtEnd(), []);
  // After a failure, the same text can be sent again.
  const canSave = trimmedText !== '' && (error !== undefined || trimmedText !== initialText.trim());
  // Returning true claims touches that no child has taken, so that they don't go on to a parent's
  // responder.
  return (
    <View
      {...keepTouch}
      onStartShouldSetResponder={() => true}
      style={[styles.editor, { backgroundColor: colors.userBubble }, ring]}
    >
      <TextInput
        ref={field}
        {...composerTypingProps}
        {...listeners}
        autoFocus
        multiline
        value={text}
        onChangeText={onChangeText}
        accessibilityLabel={t('chat.editPrompt')}
        style={[font.body, styles.input, { color: colors.text }]}
      />
      {error !== undefined && <ErrorLine text={error} />}
      <View style={styles.actions}>
        <PillButton
          small
          quiet
          label={t('common.cancel')}
          onPress={() => {
            // Comes first, because `onCancel` may unmount the focused field.
            keyboard.dismiss();
            onCancel();
          }}
        />
        <PillButton
          small
          primary
          label={t('common.save')}
          disabled={!canSave || busy}
          onPress={() => onSave(trimmedText)}
        />
      </View>
    </View>
  );
}

export function EditedMessage({ target }: { target: EditTarget }) {
  const chat = useChat();
  // During a live run only saving is blocked; typing and cancelling still work.
  const isLive = useIsLive(chat);
  const [asksToDiscard, setAsksToDiscard] = useState(false);
  const close = () => chat.editTarget.set(null);
  // Going back asks first if there is an unsaved edit, whereas the cancel button closes at once.
  useBackCloses(chat.screenFocused.use(), () => (unsavedEdit(chat) ? setAsksToDiscard(true) : close()));
  const view = useRef<View>(null);
  // Held in a ref, because `onLayout` needs it outside the effect. It is null until the effect has
  // run, and a layout event before that is ignored.
  const fit = useRef<ReturnType<typeof fitPromptEditor> | null>(null);
  useEffect(() => {
    // Takes a function, so that the view is looked up when it is needed and not captured once.
    const fitting = fitPromptEditor(chat, () => view.current);
    fit.current = fitting;
    return fitting.end;
  }, [chat]);
  return (
    <View
      ref={view}
      style={styles.place}
      onLayout={({ nativeEvent }) => fit.current?.onHeight(nativeEvent.layout.height)}
    >
      <PromptEditor
        initialText={target.originalText}
        text={target.editedText ?? target.originalText}
        error={target.error}
        busy={isLive}
        onChangeText={(editedText) => chat.editTarget.set({ ...target, editedText })}
        onCancel={close}
        onSave={(text) => {
          // Closing empties `chat.editTarget`, but `target` is the prop of this render and still
          // serves to find the reply.
          close();
          void regenerate(chat, editedReplyId(chat, target), text);
        }}
      />
      <DiscardSheet visible={asksToDiscard} onDiscard={close} onClose={() => setAsksToDiscard(false)} />
    </View>
  );
}

const styles = StyleSheet.create({
  place: { alignItems: 'flex-end' },
  editor: { width: '92%', padding: space.md, gap: space.sm, borderRadius: radius.lg },
  input: { maxHeight: MAX_FIELD_HEIGHT, padding: 0 },
  actions: { flexDirection: 'row', justifyContent: 'flex-end', gap: space.sm },
});
