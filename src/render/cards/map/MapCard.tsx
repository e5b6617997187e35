import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { copyLang } from '@/i18n/languages';
import { useUiLanguage } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { LockedWebView } from '@/platform/pages/LockedWebView';
import { openSystemLink } from '@/platform/system/systemLinks';
import type { MapBody } from '@/render/markup/cardTags';
import { CachedChatImage } from '@/render/media/CachedChatImage';
import { HoldDrawerSwipe } from '@/ui/controls/HoldDrawerSwipe';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CardFrame, LONG_PRESS_MS } from '../CardFrame';
import { cardStyles } from '../cardStyles';
import {
  amapLink,
  amapPicture,
  googleLink,
  googleMapPage,
  type MapPlace,
  mapPlace,
  mayMapOpen,
} from './mapLinks';
import { type MapProviderConfig, useMapProvider } from './mapProvider';

const PIN = '#ea4335';
const RIGHTS = { storage: true };

const COPY = {
  en: {
    place: 'Location',
    amap: 'Open in AMap',
    open: 'Open in Maps',
    route: 'Directions',
    loading: 'Loading map…',
    load: 'Load interactive map',
    tap: 'Tap to load interactive map',
    see: 'Map',
  },
  'zh-CN': {
    place: '位置',
    amap: '在高德地图打开',
    open: '在地图中打开',
    route: '查看路线',
    loading: '正在加载地图…',
    load: '加载互动地图',
    tap: '点击加载互动地图',
    see: '查看',
  },
  'zh-TW': {
    place: '位置',
    amap: '在高德地圖開啟',
    open: '在地圖中開啟',
    route: '查看路線',
    loading: '正在載入地圖…',
    load: '載入互動地圖',
    tap: '點擊載入互動地圖',
    see: '查看',
  },
};

type MapCardProps = {
  data: MapBody;
  /** Small, for the bubble of a message. */
  plain?: boolean;
  /** Text colour. */
  fg?: string;
  /** Loads the interactive map without a tap. */
  autoEmbed?: boolean;
  onLongPress?: () => void;
};

type MapViewProps = {
  place: MapPlace;
  label: string;
  provider: MapProviderConfig | null;
  autoEmbed: boolean;
  fg?: string;
  onLongPress?: () => void;
};

const openInMapsApp = (address: string) => {
  openSystemLink(address).catch(() => {});
};

export function MapCard({ data, plain = false, fg, autoEmbed = true, onLongPress }: MapCardProps) {
  const copy = useCopy(COPY);
  const provider = useMapProvider();
  const place = mapPlace(data);
  if (!place) return null;
  const viewProps = { place, label: place.name || copy.place, provider, autoEmbed, fg, onLongPress };
  if (plain) return <PlainMap {...viewProps} />;
  return provider?.provider === 'amap' ? <AmapCard {...viewProps} /> : <GoogleCard {...viewProps} />;
}

function MapHead({ icon, label, action }: { icon: 'location' | 'navigate'; label: string; action: string }) {
  const { colors } = useTheme();
  const look = cardStyles(colors);
  return (
    <>
      <Ionicons name={icon} size={20} color={PIN} />
      <Text numberOfLines={3} style={[look.title, styles.label]}>
        {label}
      </Text>
      <Text style={[look.value, styles.action, { color: colors.accent }]}>{`${action} ›`}</Text>
    </>
  );
}

function AmapCard({ place, label, provider, onLongPress }: MapViewProps) {
  const copy = useCopy(COPY);
  const look = cardStyles(useTheme().colors);
  const picture = amapPicture(place, provider?.amapKey, '600*220');
  return (
    <CardFrame
      onPress={() => openInMapsApp(amapLink(place, label))}
      onLongPress={onLongPress}
      style={styles.card}
    >
      {picture !== '' && (
        <>
          <CachedChatImage uri={picture} style={styles.area} />
          <View style={look.rule} />
        </>
      )}
      <View style={styles.head}>
        <MapHead icon="location" label={label} action={copy.amap} />
      </View>
    </CardFrame>
  );
}

function GoogleCard({ place, label, provider, autoEmbed, onLongPress }: MapViewProps) {
  const copy = useCopy(COPY);
  const { colors } = useTheme();
  const look = cardStyles(colors);
  /** "on" after the user's tap, "off" if the map couldn't be loaded; null leaves it to `autoEmbed`. */
  const [interactiveMap, setInteractiveMap] = useState<'on' | 'off' | null>(null);
  const isRoute = place.origin !== '';
  const shown = provider !== null && (interactiveMap ? interactiveMap === 'on' : autoEmbed);
  return (
    <HoldDrawerSwipe active={shown}>
      <CardFrame style={styles.card}>
        <Touchable
          accessibilityRole="link"
          onPress={() => openInMapsApp(googleLink(place))}
          onLongPress={onLongPress}
          delayLongPress={LONG_PRESS_MS}
          style={styles.head}
        >
          <MapHead
            icon={isRoute ? 'navigate' : 'location'}
            label={label}
            action={isRoute ? copy.route : copy.open}
          />
        </Touchable>
        <View style={look.rule} />
        {shown && <MapFrame place={place} onError={() => setInteractiveMap('off')} />}
        {!shown && provider && (
          <Touchable
            accessibilityLabel={copy.load}
            onPress={() => setInteractiveMap('on')}
            style={styles.waiting}
          >
            <Ionicons name="map-outline" size={24} color={colors.textDim} />
            <Text style={look.line}>{copy.tap}</Text>
          </Touchable>
        )}
        {!provider && (
          <View style={styles.waiting}>
            <Spinner />
            <Text style={look.line}>{copy.loading}</Text>
          </View>
        )}
      </CardFrame>
    </HoldDrawerSwipe>
  );
}

function MapFrame({ place, onError }: { place: MapPlace; onError: () => void }) {
  const language = copyLang(useUiLanguage());
  return (
    <LockedWebView
      url={googleMapPage(place, language)}
      framed
      scrollDisabled
      sharesTouches
      rights={RIGHTS}
      mayOpen={mayMapOpen}
      onError={onError}
      style={styles.map}
    />
  );
}

function PlainMap({ place, label, provider, autoEmbed, fg }: MapViewProps) {
  const copy = useCopy(COPY);
  const { colors } = useTheme();
  const look = cardStyles(colors);
  const color = fg ?? colors.text;
  const [isBroken, setBroken] = useState(false);
  const isAmap = provider?.provider === 'amap';
  // This small card shows only where a route ends.
  const destination = { ...place, origin: '' };
  const picture = isAmap ? amapPicture(place, provider.amapKey, '560*240') : '';
  return (
    <Touchable
      onPress={() => openInMapsApp(isAmap ? amapLink(place, label) : googleLink(destination))}
      style={styles.plain}
    >
      <View pointerEvents="none" style={styles.plainMap}>
        {picture !== '' ? (
          <CachedChatImage uri={picture} style={StyleSheet.absoluteFill} />
        ) : provider && !isAmap && autoEmbed && !isBroken ? (
          <MapFrame place={destination} onError={() => setBroken(true)} />
        ) : provider ? (
          <Ionicons name="location" size={28} color={PIN} />
        ) : (
          <Spinner color={color} />
        )}
      </View>
      <View style={styles.plainHead}>
        <Ionicons name="location" size={17} color={color} />
        {/* Not truncated: a friend may have written this text, and the assistant reads all of it. */}
        <Text style={[look.value, styles.label, { color }]}>{label}</Text>
        <Text style={[look.line, { color }]}>{`${copy.see} ›`}</Text>
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  card: { width: '100%' },
  head: {
    minHeight: 48,
    paddingHorizontal: space.md,
    paddingVertical: space.sm,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
  },
  // With large text, both wrap: otherwise a long action would leave no room for a word of the label.
  label: { flex: 1, minWidth: '40%' },
  action: { flexShrink: 1 },
  area: { width: '100%', height: 150 },
  map: { width: '100%', height: 220 },
  waiting: { height: 220, alignItems: 'center', justifyContent: 'center', gap: space.sm },
  plain: {
    width: 260,
    maxWidth: '100%',
    marginTop: space.sm,
    borderRadius: radius.sm,
    overflow: 'hidden',
    backgroundColor: 'rgba(255,255,255,0.28)',
  },
  plainMap: { height: 132, alignItems: 'center', justifyContent: 'center', backgroundColor: '#dfeedd' },
  plainHead: {
    minHeight: 40,
    paddingHorizontal: 10,
    paddingVertical: space.sm,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
  },
});
