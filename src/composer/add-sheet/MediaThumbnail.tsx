/*
 * Draws one square preview of a photo or video, and shows an icon for its kind once the image has
 * failed to load. That failure is local state and lasts until the component is unmounted.
 */
import { Image } from 'expo-image';
import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { LibraryItem } from '@/platform/pictures/photoLibrary';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useTheme } from '@/ui/theme/ThemeProvider';

type MediaThumbnailProps = { item: LibraryItem; size: number };

/**
 * Compares the id and the size instead of the item object, so new objects for the same photos
 * cause no new render.
 */
export const MediaThumbnail = memo(
  function MediaThumbnail({ item, size }: MediaThumbnailProps) {
    const { colors } = useTheme();
    const [failed, setFailed] = useState(false);
    // Stays below the hooks, because React needs the same hooks in the same order on each render.
    if (!item.uri) return null;
    if (failed) {
      return (
        <View style={styles.failed}>
          <Ionicons
            name={item.kind === 'video' ? 'videocam-outline' : 'image-outline'}
            size={24}
            color={colors.textFaint}
          />
        </View>
      );
    }
    return (
      <Image
        accessibilityLabel=""
        source={item.uri}
        contentFit="cover"
        transition={0}
        onError={() => setFailed(true)}
        style={{ width: size, height: size }}
      />
    );
  },
  (before, after) => before.item.id === after.item.id && before.size === after.size,
);

const styles = StyleSheet.create({ failed: { flex: 1, alignItems: 'center', justifyContent: 'center' } });
