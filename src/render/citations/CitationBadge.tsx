import { Image } from 'expo-image';
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { shortChipName } from './citationChips';
import type { CitationSource } from './citationSources';
import { favicon } from './favicons';
import { isChatHistory, shortName, siteDomain } from './siteNames';

const MOST_ICONS = 3;

const siteOf = (source: CitationSource) => (isChatHistory(source) ? 'internal' : siteDomain(source));

/** Up to three sources, each from a different site. */
function firstOfSites(sources: readonly CitationSource[]): CitationSource[] {
  const bySite = new Map<string, CitationSource>();
  for (const source of sources) {
    const site = siteOf(source) || source.url;
    if (!bySite.has(site)) bySite.set(site, source);
  }
  return [...bySite.values()].slice(0, MOST_ICONS);
}

type CitationBadgeProps = { sources: readonly CitationSource[]; onPress: () => void };

export function CitationBadge({ sources, onPress }: CitationBadgeProps) {
  const { colors } = useTheme();
  const [first] = sources;
  if (!first) return null;
  const text = [styles.text, { color: colors.textDim }];
  return (
    <Touchable
      accessibilityLabel={first.title?.trim() || shortName(first)}
      hitSlop={13}
      onPress={onPress}
      style={[styles.pill, { backgroundColor: colors.surfaceAlt }]}
    >
      <View style={styles.icons}>
        {firstOfSites(sources).map((source, index) =>
          isChatHistory(source) ? (
            <Ionicons key={source.url} name="chatbubble-outline" size={12} color={colors.textDim} />
          ) : (
            <Image
              key={source.url}
              accessibilityLabel=""
              source={favicon(source)}
              style={[styles.icon, index > 0 && styles.overlap]}
            />
          ),
        )}
      </View>
      <Text style={text}>{shortChipName(first)}</Text>
      {sources.length > 1 && <Text style={text}>+{sources.length - 1}</Text>}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  pill: {
    alignSelf: 'flex-start',
    height: 18,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingLeft: 5,
    paddingRight: 7,
    borderRadius: 9,
  },
  icons: { flexDirection: 'row', alignItems: 'center' },
  icon: { width: 14, height: 14, borderRadius: 7 },
  overlap: { marginLeft: -4 },
  text: { fontSize: 11, lineHeight: 15 },
});
