import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { chatImageUrl } from '@/api/addresses/mediaAddresses';
import { useCopy } from '@/i18n/useCopy';
import { CachedChatImage } from '@/render/media/CachedChatImage';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { cardStyles } from '../cardStyles';
import { CompactCover } from './PlatformCardCover';
import { PlatformMark, usePlatformColors } from './PlatformMark';
import type { PlatformCard, PlatformCardItem } from './platformCard';
import { bodyText, compactView, flightView, type PlatformFacts, profileView } from './platformCardView';
import { PLATFORM_COPY } from './platformCopy';

export type FormProps = { item: PlatformCardItem; meta: PlatformCard; facts: PlatformFacts };

const LINK_BLUE = '#1a73e8';

const useCardStyles = () => cardStyles(useTheme().colors);

function Line({ children, bold = false, lines = 1 }: { children: string; bold?: boolean; lines?: number }) {
  const look = useCardStyles();
  if (!children) return null;
  return (
    <Text numberOfLines={lines} style={bold ? look.value : look.line}>
      {children}
    </Text>
  );
}

export function StandardBody({ facts }: FormProps) {
  const look = useCardStyles();
  return (
    <View style={look.body}>
      <Text numberOfLines={2} style={facts.isWide ? look.title : [look.value, styles.plain]}>
        {facts.title}
      </Text>
      {facts.kind === 'web' && !facts.isOrdinarySite && <Line lines={3}>{facts.snippet}</Line>}
    </View>
  );
}

export function TextBody({ item, facts }: FormProps) {
  const look = useCardStyles();
  const copy = useCopy(PLATFORM_COPY);
  return (
    <View style={look.body}>
      <Text numberOfLines={3} style={look.title}>
        {facts.title}
      </Text>
      <Line lines={6}>{bodyText(item, facts, copy)}</Line>
    </View>
  );
}

type CompactBodyProps = FormProps & { pictureFailed: boolean; onPictureFail: () => void };

export function CompactBody({ item, facts, pictureFailed, onPictureFail }: CompactBodyProps) {
  const look = useCardStyles();
  const copy = useCopy(PLATFORM_COPY);
  const view = compactView(item, facts);
  return (
    <View style={[look.row, styles.compact]}>
      {facts.image !== '' && !pictureFailed && <CompactCover facts={facts} onFail={onPictureFail} />}
      <View style={look.texts}>
        {view.badge !== '' && (
          <Text numberOfLines={1} style={look.chip}>
            {view.badge}
          </Text>
        )}
        <Text numberOfLines={2} style={look.value}>
          {facts.title}
        </Text>
        {[view.price, view.oldPrice, view.duration].some(Boolean) && (
          <View style={styles.prices}>
            {view.price !== '' && <Text style={look.title}>{view.price}</Text>}
            {view.oldPrice !== '' && <Text style={[look.caption, styles.struck]}>{view.oldPrice}</Text>}
            <Text numberOfLines={1} style={[look.caption, styles.end]}>
              {view.duration}
            </Text>
          </View>
        )}
        {view.rating !== '' && (
          <Text numberOfLines={1} style={look.caption}>
            {view.rating}
          </Text>
        )}
        {view.snippet !== '' && (
          <Text numberOfLines={2} style={look.caption}>
            {view.snippet}
          </Text>
        )}
        {view.train && <Text style={[look.caption, styles.rail]}>{copy.railTickets}</Text>}
      </View>
    </View>
  );
}

export function ProfileBody({ item, meta, facts }: FormProps) {
  const { colors } = useTheme();
  const copy = useCopy(PLATFORM_COPY);
  const look = useCardStyles();
  const { fill, accent } = usePlatformColors(meta);
  const [pictureFailed, setPictureFailed] = useState(false);
  const { verified, handle, about } = profileView(item, facts, copy);
  const tint = /^#[0-9a-f]{6}$/i.test(accent) ? accent : '#15151a';
  return (
    <View style={look.row}>
      <View style={[styles.avatar, { backgroundColor: facts.image ? colors.surfaceAlt : fill }]}>
        {!facts.image && <PlatformMark meta={meta} size={30} />}
        {facts.image !== '' && !pictureFailed && (
          <CachedChatImage
            uri={chatImageUrl(facts.image)}
            onError={() => setPictureFailed(true)}
            style={StyleSheet.absoluteFill}
          />
        )}
      </View>
      <View style={look.texts}>
        <View style={styles.name}>
          <Text numberOfLines={1} style={[look.title, styles.shrinks]}>
            {facts.title}
          </Text>
          {verified && <Ionicons name="checkmark-circle" size={14} color={accent} />}
        </View>
        <Line>{handle}</Line>
        <Line>{about}</Line>
      </View>
      <Text
        style={[
          look.chip,
          styles.pill,
          // The last two digits are the opacity: 16 % or 8 %.
          { color: accent, backgroundColor: `${tint}${colors.scheme === 'dark' ? '29' : '14'}` },
        ]}
      >
        {copy.profile}
      </Text>
    </View>
  );
}

export function FlightBody({ item, facts }: FormProps) {
  const { colors } = useTheme();
  const look = useCardStyles();
  const { from, to, route, duration, price, stops } = flightView(item, facts);
  return (
    <View style={[look.body, styles.flight]}>
      <View>
        <Text numberOfLines={1} style={look.title}>
          {facts.title}
        </Text>
        <Line>{route}</Line>
      </View>
      <View style={styles.ends}>
        <View>
          <Text style={[look.title, styles.time]}>{from.time}</Text>
          <Text style={look.caption}>{from.code}</Text>
        </View>
        <View style={styles.way}>
          <View style={styles.track}>
            <View style={[styles.hairline, { backgroundColor: colors.borderHi }]} />
            <View style={styles.dot} />
          </View>
          <Text numberOfLines={1} style={look.caption}>
            {duration}
          </Text>
        </View>
        <View style={styles.arrival}>
          <Text style={[look.title, styles.time]}>{to.time}</Text>
          <Text style={look.caption}>{to.code}</Text>
        </View>
      </View>
      {(stops !== '' || price !== '') && (
        <View style={styles.prices}>
          <Text style={look.line}>{stops}</Text>
          <Text style={[look.title, styles.end]}>{price}</Text>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  plain: { fontWeight: '400' },
  compact: { minHeight: 96, alignItems: 'flex-start' },
  prices: { flexDirection: 'row', alignItems: 'baseline', gap: 6 },
  struck: { textDecorationLine: 'line-through' },
  end: { flex: 1, textAlign: 'right' },
  rail: { fontWeight: '600', color: LINK_BLUE },
  avatar: {
    width: 56,
    height: 56,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
  },
  name: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  shrinks: { flexShrink: 1 },
  pill: { alignSelf: 'center', borderRadius: radius.pill, paddingVertical: 4, fontWeight: '600' },
  flight: { gap: space.md },
  ends: { flexDirection: 'row', alignItems: 'flex-start', gap: space.md },
  time: { fontSize: 20, lineHeight: 26, fontVariant: ['tabular-nums'] },
  way: { flex: 1, alignItems: 'center', gap: 4, paddingTop: 9 },
  track: { alignSelf: 'stretch', flexDirection: 'row', alignItems: 'center' },
  hairline: { flex: 1, height: StyleSheet.hairlineWidth },
  dot: { width: 7, height: 7, borderRadius: 3.5, backgroundColor: LINK_BLUE },
  arrival: { alignItems: 'flex-end' },
});
