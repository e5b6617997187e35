import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { chatImageUrl } from '@/api/addresses/mediaAddresses';
import { useCopy } from '@/i18n/useCopy';
import { CachedChatImage } from '@/render/media/CachedChatImage';
import { TapToPlay } from '@/render/media/TapToPlay';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { PlatformInlineVideo } from './PlatformInlineVideo';
import { PlatformMark, usePlatformColors } from './PlatformMark';
import { type PlatformCard, type PlatformCardItem, platformValue } from './platformCard';
import { coverRatio, isCoverSize, type PlatformFacts } from './platformCardView';
import { PLATFORM_COPY } from './platformCopy';

type PictureProps = { facts: PlatformFacts; onFail: () => void };

const CoverPicture = ({ facts, onFail }: PictureProps) => (
  <CachedChatImage
    uri={chatImageUrl(facts.image)}
    onError={onFail}
    onLoad={({ source: { width, height } }) => {
      if (!isCoverSize(width, height)) onFail();
    }}
    style={StyleSheet.absoluteFill}
  />
);

type CoverProps = {
  item: PlatformCardItem;
  meta: PlatformCard;
  facts: PlatformFacts;
  pictureFailed: boolean;
  onPictureFail: () => void;
  onVideoFail: () => void;
};

export function PlatformCardCover({
  item,
  meta,
  facts,
  pictureFailed,
  onPictureFail,
  onVideoFail,
}: CoverProps) {
  const { colors } = useTheme();
  const copy = useCopy(PLATFORM_COPY);
  const { fill } = usePlatformColors(meta);
  const [playing, setPlaying] = useState(false);
  const { video } = facts;
  const hasPicture = facts.image !== '' && !pictureFailed;
  const backgroundColor = facts.image || video || facts.isWebPage ? colors.surfaceAlt : fill;
  const badge = platformValue(item.badge);
  const duration = platformValue(item.duration);

  const content = () => {
    if (video && playing) return <PlatformInlineVideo uri={video} autoPlay onError={onVideoFail} />;
    if (hasPicture) return <CoverPicture facts={facts} onFail={onPictureFail} />;
    if (video) return <TapToPlay uri={video} onPress={() => setPlaying(true)} />;
    if (facts.isWebPage) return <Ionicons name="globe-outline" size={30} color={colors.textDim} />;
    return <PlatformMark meta={meta} size={40} />;
  };

  return (
    <View style={[styles.cover, { aspectRatio: coverRatio(facts), backgroundColor }]}>
      {content()}
      {video && hasPicture && !playing && (
        <Touchable
          accessibilityLabel={copy.playVideo}
          onPress={() => setPlaying(true)}
          style={[StyleSheet.absoluteFill, styles.centre]}
        >
          <View style={[styles.play, styles.centre]}>
            <Ionicons name="play" size={24} color="#ffffff" />
          </View>
        </Touchable>
      )}
      {badge && !playing && (
        <Text numberOfLines={1} style={[styles.label, styles.badge]}>
          {badge}
        </Text>
      )}
      {duration && !playing && (
        <Text numberOfLines={1} style={[styles.label, styles.duration]}>
          {duration}
        </Text>
      )}
    </View>
  );
}

export const CompactCover = (props: PictureProps) => (
  <View style={styles.compact}>
    <CoverPicture {...props} />
  </View>
);

const styles = StyleSheet.create({
  cover: { width: '100%', alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  centre: { alignItems: 'center', justifyContent: 'center' },
  play: { width: 52, height: 52, borderRadius: 26, backgroundColor: 'rgba(0,0,0,0.5)' },
  label: {
    position: 'absolute',
    maxWidth: '80%',
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: 6,
    overflow: 'hidden',
    fontSize: 12,
    lineHeight: 16,
    color: '#ffffff',
    pointerEvents: 'none',
  },
  badge: { top: space.sm, left: space.sm, backgroundColor: 'rgba(0,0,0,0.62)' },
  duration: { right: space.sm, bottom: space.sm, backgroundColor: 'rgba(0,0,0,0.68)' },
  compact: { width: 92, height: 92, borderRadius: radius.sm, overflow: 'hidden' },
});
