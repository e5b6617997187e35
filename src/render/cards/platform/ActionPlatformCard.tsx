import { useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useCopy } from '@/i18n/useCopy';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CardFrame } from '../CardFrame';
import { cardStyles } from '../cardStyles';
import { actionView } from './actionView';
import { openActionCard } from './openActionCard';
import type { FormProps } from './PlatformCardForms';
import { PlatformTile, usePlatformColors } from './PlatformMark';
import { PLATFORM_COPY } from './platformCopy';

export function ActionPlatformCard({
  item,
  meta,
  facts,
  style,
}: FormProps & { style: StyleProp<ViewStyle> }) {
  const { colors } = useTheme();
  const look = cardStyles(colors);
  const view = actionView(item, facts, useCopy(PLATFORM_COPY));
  const { accent } = usePlatformColors(meta);
  const [copyNotice, setCopyNotice] = useState('');
  const run = () => openActionCard(view, (copied) => setCopyNotice(copied ? view.copiedNotice : ''));
  return (
    <CardFrame onPress={run} style={style}>
      <View style={look.row}>
        <PlatformTile meta={meta} size={32} mark={20} />
        <View style={look.texts}>
          <Text numberOfLines={1} style={look.value}>
            {facts.platform}
          </Text>
          <Text numberOfLines={1} style={look.caption}>
            {view.kind}
          </Text>
        </View>
      </View>
      <View style={styles.body}>
        {view.ride ? (
          <Ride {...view.ride} color={accent} />
        ) : (
          <Text
            numberOfLines={view.type === 'message' ? 3 : 2}
            style={view.type === 'message' ? [look.line, { color: colors.text }] : look.title}
          >
            {view.text}
          </Text>
        )}
        {view.textToCopy !== '' && (
          <View style={styles.copies}>
            <Ionicons name="copy-outline" size={14} color={colors.textDim} style={styles.copyMark} />
            <Text style={[look.line, styles.place]}>{view.textToCopy}</Text>
          </View>
        )}
      </View>
      <View style={styles.foot}>
        <Text numberOfLines={1} accessibilityLiveRegion="polite" style={[look.caption, styles.notice]}>
          {copyNotice || view.stats}
        </Text>
        <Text
          numberOfLines={1}
          style={[look.value, styles.button, { color: colors.onAccent, backgroundColor: colors.accent }]}
        >
          {view.button}
        </Text>
      </View>
    </CardFrame>
  );
}

type RideProps = { pickup: string; destination: string; color: string };

function Ride({ pickup, destination, color }: RideProps) {
  const look = cardStyles(useTheme().colors);
  return (
    <View style={styles.ride}>
      {pickup !== '' && (
        <View style={styles.stop}>
          <View style={[styles.dot, { borderColor: color }]} />
          <Text numberOfLines={1} style={[look.line, styles.place]}>
            {pickup}
          </Text>
        </View>
      )}
      <View style={styles.stop}>
        <View style={[styles.dot, { borderColor: color, backgroundColor: color }]} />
        <Text numberOfLines={2} style={[look.title, styles.place]}>
          {destination}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  body: { paddingHorizontal: space.md, gap: 6 },
  copies: { flexDirection: 'row', gap: 10 },
  copyMark: { marginTop: 3 },
  foot: { marginTop: 'auto', flexDirection: 'row', alignItems: 'center', gap: space.md, padding: space.md },
  notice: { flex: 1 },
  button: {
    flexShrink: 0,
    maxWidth: '75%',
    paddingHorizontal: 14,
    paddingVertical: 6,
    borderRadius: radius.pill,
    overflow: 'hidden',
  },
  ride: { gap: 6 },
  stop: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  dot: { width: 9, height: 9, borderRadius: 4.5, borderWidth: 2 },
  place: { flex: 1 },
});
