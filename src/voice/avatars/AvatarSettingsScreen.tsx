/*
 * Shows the avatar in use, a grid of the user's photo avatars with a tile for adding one, and a
 * grid of presets. The list query feeds all of these. `useAvatarChanges` performs the changes and
 * counts running uploads; its result goes into `useAvatarSheets`, which returns `open` and the
 * sheet to draw. Choosing an avatar calls the changes directly, while the other actions first open
 * a sheet. Tile sizes are computed from a measured width, so the grids stay empty until the first
 * layout.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import { useLanguage } from '@/i18n/LanguageProvider';
import { useCopy } from '@/i18n/useCopy';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { anchorFromEvent, type MenuAnchor } from '@/ui/menu/menuPlacement';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { SettingsLabel, SettingsNote } from '@/ui/pages/SettingsGroup';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useFontFactor } from '@/ui/theme/useFontFactor';
import { useVoiceCallVoices } from '../voices/voiceListQuery';
import { AvatarCard, AvatarFrame } from './AvatarCard';
import { avatarInUse, shownPhotos, TILE_GAP, tileWidth, voiceName } from './avatarRules';
import { CurrentAvatar } from './CurrentAvatar';
import { useAvatarChanges } from './useAvatarChanges';
import { useAvatarSheets } from './useAvatarSheets';
import { useVideoAvatars, type VideoAvatar } from './videoAvatars';
import { VIDEO_COPY } from './videoCopy';

/**
 * The `key` remounts the settings when the user id changes, so an open sheet, the upload count and
 * the remembered news of one account don't carry over to the next.
 */
export function AvatarSettingsScreen() {
  const copy = useCopy(VIDEO_COPY);
  return (
    <SignedInPage>
      {({ id }) => (
        <SettingsScreen title={copy.avatars}>
          <ScrollView contentContainerStyle={settingsLayout.body} keyboardShouldPersistTaps="handled">
            <AvatarSettings key={id} userId={id} />
          </ScrollView>
        </SettingsScreen>
      )}
    </SignedInPage>
  );
}

/**
 * The hooks stand before the early returns because React needs them in the same order on every
 * render. This is why they accept a list and voices that are still undefined.
 */
function AvatarSettings({ userId }: { userId: string }) {
  const copy = useCopy(VIDEO_COPY);
  const { uiLanguage } = useLanguage();
  const query = useVideoAvatars(userId, uiLanguage);
  const list = query.data;
  const { data: voices } = useVoiceCallVoices(userId, uiLanguage);
  const changes = useAvatarChanges(userId, list);
  const { open, sheets } = useAvatarSheets(changes, voices);
  // Zero means not measured yet. The first grid reports its width, and the presets reuse it.
  const [gridWidth, setGridWidth] = useState(0);
  const fontFactor = useFontFactor();

  if (!list)
    return (
      <View style={settingsLayout.inset}>
        <QueryFeedback query={query} errorText={copy.loadFailed} />
      </View>
    );
  // If the selected id is not in the list, the first preset is used instead. Nothing is found only
  // if there are no presets either.
  const current = avatarInUse(list);
  if (!current) return null;

  // A grid 360 wide at font factor 1 has 3 columns: (360 - 20) / 3, rounded down to 113. At factor
  // 1.5 it has 2 columns of 175. An unmeasured width of 0 would give a negative result, so no tile
  // may be drawn before the layout.
  const width = tileWidth(gridWidth, fontFactor);
  // Draws photos and presets alike. A tap on a failed avatar opens its menu, which can show the
  // error, instead of choosing it; there is no button to anchor to, hence the null.
  const card = (avatar: VideoAvatar) => {
    const showMenu = (anchor: MenuAnchor | null) => open({ sheet: 'menu', avatar, anchor });
    // Presets show their description and fall back to the voice name; photos show the voice name.
    const name = voiceName(avatar, voices, copy);
    return (
      <AvatarCard
        key={avatar.id}
        avatar={avatar}
        width={width}
        inUse={avatar.id === current.id}
        subtitle={avatar.kind === 'preset' ? avatar.desc || name : name}
        onPress={() => (avatar.status === 'failed' ? showMenu(null) : changes.choose(avatar))}
        onMenu={showMenu}
      />
    );
  };
  // One placeholder is drawn per running upload, and `shownPhotos` hides up to as many processing
  // photos from the end of the list. With one upload running, a ready photo and a processing one
  // appear as the ready photo and a placeholder. Running uploads also count towards the limit: 4
  // photos and 1 upload reach a limit of 5.
  return (
    <>
      <CurrentAvatar
        avatar={current}
        voice={voiceName(current, voices, copy)}
        onVoice={() => open({ sheet: 'voice', avatar: current })}
        onBackground={() => open({ sheet: 'background', avatar: current })}
      />
      <SettingsNote>{copy.intro}</SettingsNote>
      <SettingsLabel>{copy.mine}</SettingsLabel>
      <View style={styles.grid} onLayout={({ nativeEvent }) => setGridWidth(nativeEvent.layout.width)}>
        {gridWidth > 0 && (
          <>
            {shownPhotos(list.photos, changes.uploadCount).map(card)}
            {Array.from({ length: changes.uploadCount }, (_, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: all placeholders are the same
              <UploadTile key={`upload ${index + 1}`} width={width} />
            ))}
            <CreateTile
              width={width}
              limit={list.photos.length + changes.uploadCount >= list.photo_limit ? list.photo_limit : null}
              onPress={(anchor) => open({ sheet: 'photo', anchor })}
            />
          </>
        )}
      </View>
      {gridWidth > 0 && (
        <>
          <SettingsLabel>{copy.presets}</SettingsLabel>
          <View style={styles.grid}>{list.presets.map(card)}</View>
        </>
      )}
      {sheets}
    </>
  );
}

/**
 * `accessible` joins the spinner and the text into one element, so a screen reader reads the label
 * once.
 */
function UploadTile({ width }: { width: number }) {
  const { colors } = useTheme();
  const copy = useCopy(VIDEO_COPY);
  return (
    <View accessible accessibilityLabel={copy.making} style={{ width }}>
      <AvatarFrame width={width} borderColor={colors.border}>
        <Spinner />
      </AvatarFrame>
      <Text numberOfLines={2} style={[styles.name, { color: colors.text }]}>
        {copy.making}
      </Text>
    </View>
  );
}

type CreateTileProps = {
  width: number;
  /** The highest number of avatars once it is reached, null before. */
  limit: number | null;
  onPress: (anchor: MenuAnchor | null) => void;
};

function CreateTile({ width, limit, onPress }: CreateTileProps) {
  const { colors } = useTheme();
  const copy = useCopy(VIDEO_COPY);
  // Compared with null because a limit of 0 must also count as full.
  const isFull = limit !== null;
  const line = isFull ? copy.limit(limit) : copy.createSub;
  return (
    <Touchable
      accessibilityState={{ disabled: isFull }}
      disabled={isFull}
      onPress={(event) => onPress(anchorFromEvent(event))}
      style={[styles.create, { width }, isFull && styles.off]}
    >
      <AvatarFrame width={width} borderColor={colors.borderHi} dashed>
        <Ionicons name="add" size={30} color={colors.text} />
      </AvatarFrame>
      <Text numberOfLines={2} style={[styles.name, { color: colors.text }]}>
        {copy.create}
      </Text>
      <Text numberOfLines={2} style={[styles.line, { color: colors.textDim }]}>
        {line}
      </Text>
    </Touchable>
  );
}

/**
 * The gap must stay the one that `tileWidth` subtracts. A larger gap here would push the last tile
 * of a row onto the next line.
 */
const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: TILE_GAP },
  create: { borderRadius: radius.lg },
  off: { opacity: 0.5 },
  name: { marginTop: 4, paddingHorizontal: 4, fontSize: 14, lineHeight: 20, fontWeight: '500' },
  line: { paddingHorizontal: 4, fontSize: 12, lineHeight: 16 },
});
