/*
 * Shows the avatar in use with a large picture, its name and description, followed by a row for
 * its voice and, where possible, one for its background. It holds no state: the rows reflect the
 * avatar passed in, and presses go to the callbacks, which leave the actual change to the parent.
 */
import { StyleSheet, View } from 'react-native';
import { videoAvatarImageUrl } from '@/api/addresses/mediaAddresses';
import { useCopy } from '@/i18n/useCopy';
import { Ionicons } from '@/ui/icons/Ionicons';
import { RetryingImage } from '@/ui/images/RetryingImage';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { isPhoto, isReady } from './avatarRules';
import { isGettingBackground, type VideoAvatar } from './videoAvatars';
import { VIDEO_COPY } from './videoCopy';

/**
 * `voice` is the name to display, not an id.
 */
type CurrentAvatarProps = {
  avatar: VideoAvatar;
  voice: string;
  onVoice: () => void;
  onBackground: () => void;
};

export function CurrentAvatar({ avatar, voice, onVoice, onBackground }: CurrentAvatarProps) {
  const { colors } = useTheme();
  const copy = useCopy(VIDEO_COPY);
  // Presets have no background row. A photo can be ready and still be getting a new background;
  // the row then stays visible and shows the progress.
  const hasBackground = isPhoto(avatar) && isReady(avatar);
  // The row is disabled during this time, so that a second background can't be requested from here
  // before the first is done.
  const isGettingNewBackground = isGettingBackground(avatar);
  const chevron = <Ionicons name="chevron-forward" size={16} color={colors.textFaint} />;
  // `last` marks the row that ends the group, so the voice row has it only when no background row
  // follows. An empty scene means the photo's own background, which is why `||` is used for the
  // value: it catches an empty string as well as null.
  return (
    <SettingsGroup>
      <View style={styles.head}>
        <RetryingImage
          uri={videoAvatarImageUrl(avatar.id, 'full', avatar.version ?? undefined)}
          containerStyle={[styles.picture, { backgroundColor: colors.surfaceAlt }]}
          imageStyle={StyleSheet.absoluteFill}
        />
        <View style={styles.texts}>
          <Text numberOfLines={1} style={[styles.name, { color: colors.text }]}>
            {avatar.name}
          </Text>
          {Boolean(avatar.desc) && (
            <Text numberOfLines={3} style={[styles.desc, { color: colors.textDim }]}>
              {avatar.desc}
            </Text>
          )}
          <View style={[styles.tag, { backgroundColor: colors.accentSoft }]}>
            <Text style={[styles.tagText, { color: colors.text }]}>{copy.current}</Text>
          </View>
        </View>
      </View>
      <SettingsRow
        icon="mic-outline"
        label={copy.voice}
        value={voice}
        trailing={chevron}
        onPress={onVoice}
        last={!hasBackground}
      />
      {hasBackground && (
        <SettingsRow
          icon="image-outline"
          label={copy.background}
          value={isGettingNewBackground ? copy.makingBackground : avatar.scene || copy.photoBackground}
          detailLines={1}
          busy={isGettingNewBackground}
          disabled={isGettingNewBackground}
          trailing={isGettingNewBackground ? undefined : chevron}
          onPress={onBackground}
          last
        />
      )}
    </SettingsGroup>
  );
}

/**
 * The picture keeps the 3:4 ratio of the grid tiles: 108 * 4 / 3 = 144.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', gap: 16, padding: 16 },
  picture: { width: 108, height: 144, borderRadius: radius.lg },
  texts: { flex: 1, minWidth: 0, justifyContent: 'center', alignItems: 'flex-start', gap: 6 },
  name: { fontSize: 18, lineHeight: 24, fontWeight: '600' },
  desc: { fontSize: 14, lineHeight: 20 },
  tag: { paddingHorizontal: 10, paddingVertical: 3, borderRadius: radius.pill },
  tagText: { fontSize: 12, lineHeight: 16 },
});
