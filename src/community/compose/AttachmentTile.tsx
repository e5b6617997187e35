/*
 * Shows the attachment of a new or edited post as a square that opens the picker when pressed. It
 * has three looks: an invitation to add something, a spinner during an upload, and the picture
 * with a name strip and a remove button. The tile keeps no state of its own, and choosing and
 * removing are left to its parent. An app that comes without a preview gets one from the user's
 * list of apps.
 */
import { useQuery } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { useCommunityStrings } from '@/community/texts/communityStrings';
import { myAppsQuery } from '@/files/myApps';
import { shownFileName } from '@/files/shownFileName';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { AttachmentArt } from './AttachmentArt';
import type { PostAttachment } from './attachments';

/**
 * Shared by the tile and the picture in it, which fills the tile and is clipped by its rounded
 * corners.
 */
const SIZE = 108;

type AttachmentTileProps = {
  attachment: PostAttachment | null;
  /**
   * Hides the present attachment behind the spinner and takes the remove button away, so nothing
   * can be removed while its replacement is on the way.
   */
  isUploading: boolean;
  disabled: boolean;
  onPick: () => void;
  onRemove: () => void;
};

export function AttachmentTile({ attachment, isUploading, disabled, onPick, onRemove }: AttachmentTileProps) {
  const strings = useCommunityStrings();
  const { colors } = useTheme();
  // Applies to choosing only. The remove button needs no check for uploads, since it isn't
  // rendered during one.
  const isDisabled = disabled || isUploading;
  // Null without an attachment, in which case the accessible label asks to pick one. An attachment
  // without a usable title is named after its kind. The strip shows the same name but is hidden
  // from screen readers, which would otherwise read it twice.
  const name =
    attachment &&
    (shownFileName(attachment.title) || strings[attachment.kind === 'app' ? 'kindApp' : 'kindFile']);
  return (
    <View style={[styles.tile, { borderColor: colors.border, backgroundColor: colors.surface }]}>
      <Touchable
        accessibilityLabel={name ?? strings.pickTitle}
        accessibilityState={{ disabled: isDisabled, busy: isUploading }}
        disabled={isDisabled}
        onPress={onPick}
        style={styles.fill}
      >
        {isUploading ? (
          <Spinner />
        ) : attachment ? (
          <Art attachment={attachment} />
        ) : (
          <>
            <Ionicons name="add" size={26} color={colors.textDim} />
            <Text numberOfLines={2} style={[styles.label, { color: colors.textDim }]}>
              {strings.attachLabel}
            </Text>
          </>
        )}
      </Touchable>
      {attachment && !isUploading && (
        <>
          <View style={styles.strip}>
            <Text aria-hidden numberOfLines={1} style={styles.name}>
              {name}
            </Text>
          </View>
          <Touchable
            rippleBorderless
            hitSlop={10}
            accessibilityLabel={strings.removeAttach}
            disabled={disabled}
            onPress={onRemove}
            style={styles.remove}
          >
            <Ionicons name="close" size={14} color="#fff" />
          </Touchable>
        </>
      )}
    </View>
  );
}

/** Links to the page for a new post don't contain the app's preview URL, so it is taken from the list of apps. */
function Art({ attachment }: { attachment: PostAttachment }) {
  // False for files and for apps picked from the list with a preview. The query is then disabled
  // and triggers no request from here.
  const lacksPreview = attachment.kind === 'app' && !attachment.previewUrl;
  const { data: apps } = useQuery({ ...myAppsQuery, enabled: lacksPreview });
  // False or undefined when there is nothing to add or the app isn't in the list. The attachment
  // is then drawn as it is, with the globe icon for an app.
  const app = lacksPreview && apps?.find(({ id }) => id === attachment.id);
  // Works on a copy, so the preview is used for drawing only and the attachment held by the parent
  // stays unchanged.
  const withPreview = app ? { ...attachment, previewUrl: app.preview_url } : attachment;
  return <AttachmentArt large attachment={withPreview} size={SIZE} />;
}

/**
 * `strip` lies over the bottom of the pressable area and ignores touches, so a press on the name
 * still opens the picker. `fill` draws its outline inside the tile, which would cut it off
 * outside.
 */
const styles = StyleSheet.create({
  tile: {
    width: SIZE,
    height: SIZE,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.md,
    overflow: 'hidden',
  },
  fill: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 4, outlineOffset: -2 },
  label: { paddingHorizontal: 8, fontSize: 12, lineHeight: 16, textAlign: 'center' },
  strip: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingHorizontal: 8,
    paddingVertical: 4,
    backgroundColor: 'rgba(28,28,32,0.78)',
    pointerEvents: 'none',
  },
  name: { fontSize: 12, lineHeight: 16, color: '#fff' },
  remove: {
    position: 'absolute',
    top: 6,
    right: 6,
    width: 22,
    height: 22,
    borderRadius: 11,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(28,28,32,0.78)',
  },
});
