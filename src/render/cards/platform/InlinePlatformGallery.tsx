import { useMemo, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { HoldDrawerSwipe } from '@/ui/controls/HoldDrawerSwipe';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { cardStyles } from '../cardStyles';
import {
  arrangementOf,
  fitsSideBySide,
  MAX_IN_SHARE_IMAGE,
  shownEntries,
  slotSize,
} from './galleryArrangement';
import { InlinePlatformCard } from './InlinePlatformCard';
import { isSourcePlatformCard, type PlatformEntry, platformValue } from './platformCard';

type InlinePlatformGalleryProps = {
  entries: readonly PlatformEntry[];
  /** Called before a result opens. */
  onOpen?: () => void;
  onOpenSource?: (sources: readonly PlatformEntry[], position: number) => void;
  onDismiss?: (entry: PlatformEntry) => void;
  dismissLabel?: string;
  /** For a share image: shows the first results and counts the others. */
  isStatic?: boolean;
};

const INITIAL_CARDS = 10;

const keyOf = ({ item }: PlatformEntry, index: number) =>
  `${platformValue(item.id) || platformValue(item.url)} ${index}`;

export function InlinePlatformGallery({
  entries,
  onOpen,
  onOpenSource,
  onDismiss,
  dismissLabel = 'Close',
  isStatic = false,
}: InlinePlatformGalleryProps) {
  const { shown, sources, arrangement } = useMemo(() => {
    const found = shownEntries(entries);
    return {
      shown: found,
      sources: found.filter(({ item, meta }) => isSourcePlatformCard(item, meta)),
      arrangement: arrangementOf(found),
    };
  }, [entries]);
  const [scrolled, setScrolled] = useState(false);
  if (!arrangement) return null;

  const renderCard = (entry: PlatformEntry, index: number, inGallery = false) => {
    const sourceIndex = sources.indexOf(entry);
    return (
      <InlinePlatformCard
        key={keyOf(entry, index)}
        {...entry}
        inGallery={inGallery}
        onOpen={onOpen}
        onOpenSource={onOpenSource && sourceIndex >= 0 ? () => onOpenSource(sources, sourceIndex) : undefined}
      />
    );
  };

  switch (arrangement.form) {
    case 'single':
      return renderCard(arrangement.entry, 0);
    case 'people':
      return (
        <View style={styles.stack}>
          {arrangement.people.map((entry, index) => renderCard(entry, index))}
          <InlinePlatformGallery
            entries={arrangement.others}
            onOpen={onOpen}
            onOpenSource={onOpenSource}
            isStatic={isStatic}
          />
        </View>
      );
    case 'stack':
      return (
        <View style={[styles.stack, styles.centred, { maxWidth: arrangement.width }]}>
          {shown
            .slice(0, isStatic ? MAX_IN_SHARE_IMAGE : undefined)
            .map((entry, index) => renderCard(entry, index))}
          {isStatic && <MoreCount count={shown.length - MAX_IN_SHARE_IMAGE} />}
        </View>
      );
    case 'strip':
      return isStatic ? (
        <View style={styles.still}>
          {shown.slice(0, MAX_IN_SHARE_IMAGE).map((entry, index) => (
            <View key={keyOf(entry, index)} style={{ width: fitsSideBySide(entry) ? '48.5%' : '100%' }}>
              {renderCard(entry, index, true)}
            </View>
          ))}
          <MoreCount count={shown.length - MAX_IN_SHARE_IMAGE} />
        </View>
      ) : (
        <HoldDrawerSwipe>
          <ScrollView
            horizontal
            showsHorizontalScrollIndicator={false}
            keyboardShouldPersistTaps="handled"
            scrollEventThrottle={16}
            onScroll={() => setScrolled(true)}
            contentContainerStyle={styles.strip}
          >
            {shown.slice(0, scrolled ? undefined : INITIAL_CARDS).map((entry, index) => (
              <View key={keyOf(entry, index)} style={slotSize(entry)}>
                {renderCard(entry, index, true)}
                {onDismiss && <CloseButton label={dismissLabel} onPress={() => onDismiss(entry)} />}
              </View>
            ))}
          </ScrollView>
        </HoldDrawerSwipe>
      );
  }
}

function MoreCount({ count }: { count: number }) {
  const { colors } = useTheme();
  return count > 0 ? <Text style={[cardStyles(colors).caption, styles.further]}>{`+${count}`}</Text> : null;
}

function CloseButton({ label, onPress }: { label: string; onPress: () => void }) {
  const { colors, scheme } = useTheme();
  const backgroundColor = scheme === 'dark' ? 'rgba(28,28,30,0.92)' : 'rgba(255,255,255,0.94)';
  return (
    <Touchable
      accessibilityLabel={label}
      hitSlop={6}
      onPress={onPress}
      style={[styles.close, { backgroundColor, borderColor: colors.border }]}
    >
      <Ionicons name="close" size={16} color={colors.textDim} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  stack: { width: '100%', gap: space.sm },
  centred: { alignSelf: 'center' },
  strip: { gap: space.sm, alignItems: 'stretch' },
  still: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: space.sm },
  further: { width: '100%', textAlign: 'right' },
  close: {
    position: 'absolute',
    top: space.sm,
    right: space.sm,
    width: 28,
    height: 28,
    borderRadius: 14,
    borderWidth: StyleSheet.hairlineWidth,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
  },
});
