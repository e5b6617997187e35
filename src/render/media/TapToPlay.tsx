/*
 * Draws a dark cover with a play button and the name of the site that a video comes from. It loads
 * nothing itself and only reports the tap; the parent decides what happens then.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { parseUrl } from '@/lib/parseUrl';
import { shortHost } from '@/lib/shortHost';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';

/** Stands in for a video on another site, which isn't contacted before the user taps. */
export function TapToPlay({ uri, onPress }: { uri: string; onPress: () => void }) {
  const { t } = useTranslation();
  // A uri that can't be parsed leaves the site name blank instead of throwing. The name is both
  // shown and read out, so the user knows the site before tapping.
  const site = shortHost(parseUrl(uri, 'https://site.invalid')?.hostname ?? '');
  return (
    <Touchable accessibilityLabel={`${t('chat.playVideo')}, ${site}`} onPress={onPress} style={styles.cover}>
      <View style={styles.disc}>
        <Ionicons name="play" size={26} color="#fff" />
      </View>
      <Text numberOfLines={1} style={styles.site}>
        {site}
      </Text>
    </Touchable>
  );
}

/**
 * The cover is positioned absolutely, so the parent has to give it a size.
 */
const styles = StyleSheet.create({
  cover: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    paddingHorizontal: 16,
    backgroundColor: '#1c1c1e',
  },
  disc: {
    width: 54,
    height: 54,
    // Centres the triangle optically, because its left side is heavier.
    paddingLeft: 4,
    borderRadius: 27,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.18)',
  },
  site: { fontSize: 12, lineHeight: 16, color: 'rgba(255,255,255,0.7)' },
});
