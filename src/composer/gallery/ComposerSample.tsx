import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { pickDocuments, pickImagesFromLibrary } from '@/composer/attachments/pickers';
import {
  ComposerAddButton,
  ComposerMicButton,
  ComposerSendButton,
} from '@/composer/controls/ComposerButtons';
import { ComposerDictationBar } from '@/composer/controls/ComposerDictationBar';
import { ComposerDraftBody } from '@/composer/controls/ComposerDraftBody';
import { UltraComposerRing, ultraCardStyle } from '@/composer/controls/UltraComposerRing';
import { ComposerFullEditor } from '@/composer/input/ComposerFullEditor';
import { ComposerTextInput } from '@/composer/input/ComposerTextInput';
import {
  COMPOSER_EXPAND_AT,
  COMPOSER_MAX_HEIGHT,
  COMPOSER_MIN_HEIGHT,
  composerHeightForDraft,
} from '@/composer/input/composerHeight';
import { useComposerRemeasure } from '@/composer/input/useComposerRemeasure';
import { ComposerAttachmentTray } from '@/composer/tray/ComposerAttachmentTray';
import type { PickedFile } from '@/files/pickedFile';
import { useTranslation } from '@/i18n/translation';
import { composerTypingProps, createChatLayoutStyles } from '@/ui/chatLayoutStyles';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useTheme } from '@/ui/theme/ThemeProvider';

const NO_LEVELS: readonly number[] = [];

export function usePretendedLevels(on: boolean): readonly number[] {
  const [levels, setLevels] = useState(NO_LEVELS);
  useEffect(() => {
    if (!on) return;
    let beat = 0;
    const timer = setInterval(() => {
      beat += 1;
      const word = Math.abs(Math.sin(beat / 3)) * Math.abs(Math.sin(beat / 11));
      setLevels([word]);
    }, 100);
    return () => clearInterval(timer);
  }, [on]);
  return levels;
}

export function ComposerSample({ ultra = false }: { ultra?: boolean }) {
  const { t } = useTranslation();
  const { colors, scheme } = useTheme();
  const styles = createChatLayoutStyles(colors);
  const [text, setText] = useState('');
  const [files, setFiles] = useState<readonly PickedFile[]>([]);
  const [height, setHeight] = useState(COMPOSER_MIN_HEIGHT);
  const [isDictating, setDictating] = useState(false);
  const [isEditorOpen, setEditorOpen] = useState(false);
  const [ignite] = useState(() => (ultra ? Date.now() : 0));
  const { maxHeight, noteTyped } = useComposerRemeasure(text);
  const levels = usePretendedLevels(isDictating);

  const add = (more: readonly PickedFile[]) => setFiles((current) => [...current, ...more]);
  const send = () => {
    setText('');
    setFiles([]);
  };
  const end = (spoken: string) => {
    setDictating(false);
    setText((typed) => typed + spoken);
  };
  const toggleOriginal = () =>
    setFiles((current) => {
      const original = !current.some((file) => file.original);
      return current.map((file) => (file.isImage ? { ...file, original } : file));
    });
  const canExpand = text !== '' && height >= COMPOSER_EXPAND_AT;
  const canSend = text.trim() !== '' || files.length > 0;

  return (
    <View style={[styles.assistantComposerCard, ultra && ultraCardStyle(scheme)]}>
      {ultra && (
        <UltraComposerRing ignite={ignite} outset={scheme === 'dark' ? StyleSheet.hairlineWidth : 0} />
      )}
      {files.length > 0 && (
        <View style={styles.composerAbove}>
          <ComposerAttachmentTray
            files={files}
            onOpen={() => {}}
            onRemove={(index) => setFiles((current) => current.filter((_, other) => other !== index))}
            onToggleOriginal={toggleOriginal}
          />
        </View>
      )}
      <View style={styles.assistantComposerBody}>
        <View>
          <ComposerDraftBody hidden={isDictating}>
            <ComposerTextInput
              {...composerTypingProps}
              value={text}
              onChangeText={(typed) => {
                noteTyped(typed);
                setText(typed);
              }}
              onContentHeight={(content) => setHeight(composerHeightForDraft(text, content))}
              returnKeyType="send"
              onSubmit={send}
              onFiles={add}
              placeholder={t('chat.inputPlaceholder')}
              placeholderTextColor={colors.textFaint}
              scrollEnabled={height >= COMPOSER_MAX_HEIGHT}
              style={[
                styles.assistantInput,
                { minHeight: COMPOSER_MIN_HEIGHT, maxHeight },
                canExpand && { paddingRight: 30 },
              ]}
            />
            {canExpand && (
              <Touchable
                accessibilityLabel={t('chat.expandComposer')}
                hitSlop={6}
                onPress={() => setEditorOpen(true)}
                style={localStyles.expand}
              >
                <Ionicons name="expand-outline" size={17} color={colors.textDim} />
              </Touchable>
            )}
            <View style={styles.assistantComposerToolbar}>
              <ComposerAddButton
                accessibilityLabel={t('chat.addAttachmentA11y')}
                onPress={() => void pickImagesFromLibrary({ includeVideos: true }).then(add)}
              />
              <ComposerAddButton
                accessibilityLabel={t('tabs.files')}
                onPress={() => void pickDocuments().then(add)}
              />
              <View style={localStyles.gap} />
              <ComposerMicButton
                accessibilityLabel={t('chat.recording')}
                onPress={() => setDictating(true)}
              />
              <ComposerSendButton accessibilityLabel={t('chat.sendA11y')} enabled={canSend} onPress={send} />
            </View>
          </ComposerDraftBody>
          {isDictating && (
            <ComposerDictationBar
              phase="recording"
              levels={levels}
              onCancel={() => end('')}
              onStop={() => end('La la la. ')}
              onSend={() => end('')}
              labels={{
                cancel: t('common.cancel'),
                transcribing: t('chat.transcribing'),
                stop: t('chat.stopRecording'),
                send: t('chat.sendA11y'),
              }}
            />
          )}
        </View>
      </View>
      <ComposerFullEditor
        visible={isEditorOpen}
        value={text}
        onChangeText={setText}
        onClose={() => setEditorOpen(false)}
        onSend={() => {
          setEditorOpen(false);
          send();
        }}
        canSend={canSend}
        editable
        placeholder={t('chat.inputPlaceholder')}
      />
    </View>
  );
}

const localStyles = StyleSheet.create({
  gap: { flex: 1 },
  expand: {
    position: 'absolute',
    top: 3,
    right: 4,
    width: 32,
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
