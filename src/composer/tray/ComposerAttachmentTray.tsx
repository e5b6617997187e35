/*
 * Shows the files attached to a message as a row that scrolls sideways, with a checkbox below it
 * for sending pictures as originals. The tray keeps no list of its own: files, upload state and
 * the choice of originals come in as props, and taps go back through callbacks. What it does
 * remember is the last number of files, which tells an added file from a removed one.
 */
import { memo, useRef } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { humanSize } from '@/files/fileSize';
import type { PickedFile } from '@/files/pickedFile';
import { useTranslation } from '@/i18n/translation';
import { SidewaysScroll } from '@/ui/controls/SidewaysScroll';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { FileChip } from './FileChip';
import { MediaTile } from './MediaTile';

type ComposerAttachmentTrayProps = {
  files: readonly PickedFile[];
  /**
   * Holds URIs, so a picture attached twice shows as uploading in both places.
   */
  uploading?: ReadonlySet<string>;
  onOpen: (file: PickedFile) => void;
  /**
   * Takes the position, because a URI doesn't tell two copies of the same picture apart.
   */
  onRemove: (index: number) => void;
  onRetry?: (file: PickedFile) => void;
  onToggleOriginal?: () => void;
};

export const ComposerAttachmentTray = memo(function ComposerAttachmentTray({
  files,
  uploading,
  onOpen,
  onRemove,
  onRetry,
  onToggleOriginal,
}: ComposerAttachmentTrayProps) {
  const scrollView = useRef<ScrollView>(null);
  // A ref, because a new count needs no new rendering.
  const scrolledCount = useRef(0);
  if (!files.length) return null;
  const pictures = files.filter(({ isImage }) => isImage);
  return (
    <View style={styles.tray}>
      <SidewaysScroll
        ref={scrollView}
        onContentSizeChange={() => {
          // Going from 3 files to 4 scrolls to the new one. Going from 4 to 3 leaves the row where
          // it is, so that it doesn't jump away from the place of the removed file.
          if (files.length > scrolledCount.current) scrollView.current?.scrollToEnd();
          scrolledCount.current = files.length;
        }}
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.scrollView}
      >
        {files.map((file, index) => {
          const Item = file.isImage || file.isVideo ? MediaTile : FileChip;
          // Two copies of a picture get keys ending in ":0" and ":1". The number counts just the
          // earlier copies, not the position in the row, so removing a different file leaves these
          // keys, and the state of their tiles, as they are.
          return (
            <Item
              // The key contains a number, because the same picture can be attached twice.
              key={`${file.uri}:${files.slice(0, index).filter(({ uri }) => uri === file.uri).length}`}
              file={file}
              uploading={uploading?.has(file.uri) ?? false}
              onOpen={() => onOpen(file)}
              onRemove={() => onRemove(index)}
              onRetry={onRetry}
            />
          );
        })}
      </SidewaysScroll>
      {onToggleOriginal && pictures.length > 0 && (
        <OriginalToggle pictures={pictures} onPress={onToggleOriginal} />
      )}
    </View>
  );
});

/**
 * One checkbox stands for the pictures together. It is checked as soon as one of them is marked as
 * an original.
 */
function OriginalToggle({ pictures, onPress }: { pictures: readonly PickedFile[]; onPress: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const checked = pictures.some(({ original }) => original);
  // An unknown size counts as 0, so the sum can be too low. If it is 0, the label goes without a
  // size.
  const size = pictures.reduce((sum, picture) => sum + (picture.size ?? 0), 0);
  const checkbox = checked
    ? { backgroundColor: colors.accent, borderColor: colors.accent }
    : { borderColor: colors.textFaint };
  return (
    <Touchable
      accessibilityRole="checkbox"
      accessibilityLabel={t('chat.originalA11y')}
      accessibilityState={{ checked }}
      hitSlop={8}
      onPress={onPress}
      style={styles.toggle}
    >
      <View style={[styles.checkbox, checkbox]}>
        {checked && <Ionicons name="checkmark" size={12} color={colors.onAccent} />}
      </View>
      <Text style={[styles.toggleText, { color: colors.textDim }]}>
        {checked && size > 0 ? t('chat.originalWithSize', { size: humanSize(size) }) : t('chat.original')}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  tray: { gap: space.sm },
  scrollView: { gap: space.sm },
  toggle: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: 6 },
  checkbox: {
    width: 18,
    height: 18,
    borderRadius: 9,
    borderWidth: 1.5,
    alignItems: 'center',
    justifyContent: 'center',
  },
  toggleText: { fontSize: 13, lineHeight: 18 },
});
