/*
 * Shows a property listing as a card: picture, title and price, a grid of details, the agent,
 * buttons and the source. Fields of the item are first turned into trimmed text, where "" means
 * absent, and each optional part is left out when its text is empty. Presses lead to one of two
 * addresses, the listing's own page or its virtual tour, and both go through the same helper.
 */
import { useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { chatImageUrl } from '@/api/addresses/mediaAddresses';
import { useCopy } from '@/i18n/useCopy';
import { openPlatformUrl } from '@/render/links/openPlatformUrl';
import { CachedChatImage } from '@/render/media/CachedChatImage';
import { PillButton } from '@/ui/controls/PillButton';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CardFrame } from '../CardFrame';
import { cardStyles } from '../cardStyles';
import { SourceMark } from './PlatformCardFooter';
import type { FormProps } from './PlatformCardForms';
import { PlatformMark, usePlatformColors } from './PlatformMark';
import { platformValue } from './platformCard';
import { PLATFORM_COPY, type PlatformCopy } from './platformCopy';

type Property = NonNullable<FormProps['item']['property']>;

/**
 * An absent value stays "" instead of becoming a lone unit, which lets `detailsOf` drop it. The
 * number 850 with "ft²" gives "850 ft²", and 0 gives "0 ft²", because the check is made on text
 * and "0" isn't empty.
 */
const withUnit = (value: unknown, unit: string) => {
  const amount = platformValue(value);
  return amount && `${amount} ${unit}`;
};

/**
 * Empty parts are removed before joining, so a district without an address has no dangling
 * separator. If nothing remains the result is "", which hides the whole line.
 */
const joined = (...parts: unknown[]) => parts.map(platformValue).filter(Boolean).join(' · ');

/**
 * The order here is the order on the card. Rows with an empty value are filtered out, so the grid
 * closes up around absent fields. The labels also serve as React keys, so they must differ from
 * each other in every language.
 */
const detailsOf = (property: Property, copy: PlatformCopy) =>
  [
    { label: copy.saleable, value: withUnit(property.saleable_area, 'ft²') },
    { label: copy.gross, value: withUnit(property.gross_area, 'ft²') },
    { label: copy.pricePerFoot, value: platformValue(property.price_per_sqft) },
    { label: copy.rooms, value: platformValue(property.rooms) },
    { label: copy.floor, value: platformValue(property.floor) },
    { label: copy.facing, value: platformValue(property.direction) },
    { label: copy.age, value: withUnit(property.building_age, copy.years) },
  ].filter(({ value }) => value);

/**
 * `void` discards the promise, since press handlers don't wait for it. The hint names the platform
 * "web" and passes no result id, whatever platform the card belongs to.
 */
const openPage = (link: string) => void openPlatformUrl(link, { platformId: 'web' });

export function PropertyPlatformCard({
  item,
  meta,
  facts,
  style,
}: FormProps & { style: StyleProp<ViewStyle> }) {
  const { colors } = useTheme();
  const look = cardStyles(colors);
  const copy = useCopy(PLATFORM_COPY);
  const { fill } = usePlatformColors(meta);
  // Once loading fails, the picture is no longer rendered and the hero keeps its neutral
  // background. The brand's mark depends on `facts.image` alone, so it appears only for listings
  // that came without a picture.
  const [pictureFailed, setPictureFailed] = useState(false);
  // With an empty object every field reads as undefined, which `platformValue` turns into "". A
  // listing without property data therefore still renders its title, link and source.
  const property = item.property ?? {};
  // Decides both the badge on the picture and the primary button below; without a tour, the button
  // for all details fills the row alone.
  const tour = platformValue(property.vr_url);
  // `map` also passes an index and the array, which is harmless because `platformValue` takes a
  // single parameter. Keep that in mind before adding a second one.
  const [badge, id, price] = [item.badge, item.id, item.price].map(platformValue);
  const address = joined(property.district, property.address);
  const agent = joined(property.agent_name, property.agent_phone);
  const details = detailsOf(property, copy);

  return (
    <CardFrame style={style}>
      <View style={[styles.hero, { backgroundColor: facts.image ? colors.surfaceAlt : fill }]}>
        {!facts.image && <PlatformMark meta={meta} size={40} />}
        {facts.image !== '' && !pictureFailed && (
          <CachedChatImage
            uri={chatImageUrl(facts.image)}
            onError={() => setPictureFailed(true)}
            style={StyleSheet.absoluteFill}
          />
        )}
        {tour !== '' && (
          <Touchable
            accessibilityLabel="360 degree VR"
            hitSlop={8}
            onPress={() => openPage(tour)}
            style={styles.tour}
          >
            <Text style={[look.caption, styles.tourText]}>360° VR</Text>
          </Touchable>
        )}
      </View>
      <Touchable onPress={() => openPage(facts.target)} style={look.body}>
        {(badge || id) && (
          <View style={styles.top}>
            {badge ? <Text style={look.chip}>{badge}</Text> : <View />}
            <Text numberOfLines={1} style={[look.caption, styles.id]}>
              {id}
            </Text>
          </View>
        )}
        <Text style={look.title}>{facts.title}</Text>
        {price && <Text style={[look.title, styles.price]}>{price}</Text>}
        {address !== '' && <Text style={look.line}>{address}</Text>}
      </Touchable>
      <View style={styles.rest}>
        {details.length > 0 && (
          <View style={styles.details}>
            {details.map(({ label, value }) => (
              <View key={label} style={styles.detail}>
                <Text style={look.caption}>{label}</Text>
                <Text numberOfLines={2} style={look.value}>
                  {value}
                </Text>
              </View>
            ))}
          </View>
        )}
        {agent !== '' && <Text style={look.line}>{agent}</Text>}
        <View style={styles.buttons}>
          {tour !== '' && (
            <PillButton primary label={copy.viewTour} onPress={() => openPage(tour)} style={styles.button} />
          )}
          <PillButton label={copy.allDetails} onPress={() => openPage(facts.target)} style={styles.button} />
        </View>
        <View style={styles.source}>
          <SourceMark item={item} meta={meta} facts={facts} />
          <Text numberOfLines={1} style={look.caption}>
            {platformValue(item.source) || facts.platform}
          </Text>
        </View>
      </View>
    </CardFrame>
  );
}

/**
 * Each detail is half the row wide, which gives two columns. The space between them is padding
 * inside the cell: a column gap would make two cells wider than the row and wrap each onto its own
 * line.
 */
const styles = StyleSheet.create({
  hero: { aspectRatio: 16 / 9, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  tour: {
    position: 'absolute',
    right: space.sm,
    bottom: space.sm,
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: radius.pill,
    overflow: 'hidden',
    backgroundColor: 'rgba(0,0,0,0.68)',
  },
  tourText: { fontWeight: '600', color: '#ffffff' },
  top: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: space.sm },
  id: { flexShrink: 1 },
  price: { fontSize: 20, lineHeight: 26 },
  rest: { paddingHorizontal: space.md, paddingBottom: space.md, gap: space.md },
  details: { flexDirection: 'row', flexWrap: 'wrap', rowGap: space.sm },
  detail: { width: '50%', paddingRight: space.sm },
  buttons: { flexDirection: 'row', gap: space.sm },
  button: { flex: 1 },
  source: { flexDirection: 'row', alignItems: 'center', gap: 6 },
});
