/*
 * Draws one slide over its background colour: the picture if there is an address, otherwise the
 * title and subtitle as text. Texts aren't drawn over a picture, so they go into its accessibility
 * label. Only a picture that has loaded leads to `onLoad`; a slide of words never calls it.
 */
import { Image } from 'expo-image';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/translation';
import { Text } from '@/ui/text/Text';
import type { PosterSlide } from './showcaseAnswer';
import { notePosterDecoded } from './shownPoster';
import { VerticalFade } from './VerticalFade';

type SlideViewProps = {
  slide: PosterSlide;
  contained: boolean;
  onLoad: () => void;
};

/**
 * An empty `uri` counts as none, so the words appear instead of a blank picture.
 */
export const SlideView = ({ slide, ...picture }: SlideViewProps) => (
  <View style={[StyleSheet.absoluteFill, { backgroundColor: slide.bg }]}>
    {slide.uri ? <Picture {...slide} {...picture} uri={slide.uri} /> : <Words {...slide} />}
  </View>
);

/**
 * Makes `uri` required, which is optional in PosterSlide; SlideView checks it before it chooses
 * the picture.
 */
type PictureProps = PosterSlide & Omit<SlideViewProps, 'slide'> & { uri: string };

/**
 * Empty texts are left out of the label, so a title without a subtitle isn't followed by a stray
 * ". ".
 */
const Picture = ({ uri, title, sub, contained, onLoad }: PictureProps) => (
  <Image
    source={uri}
    contentFit={contained ? 'contain' : 'cover'}
    accessibilityLabel={[title, sub].filter(Boolean).join('. ')}
    onLoad={() => {
      // Noted before `onLoad`, so that the caller's code already finds this address marked as
      // decoded.
      notePosterDecoded(uri);
      onLoad();
    }}
    style={StyleSheet.absoluteFill}
  />
);

/**
 * The fade comes before the texts so that they are drawn on top of it.
 */
function Words({ title, sub }: PosterSlide) {
  const { t } = useTranslation();
  const { top, left, right } = useSafeAreaInsets();
  // At least 28 on each side: an inset of 0 becomes 28, while an inset of 44 stays 44.
  const sides = { paddingLeft: Math.max(left, 28), paddingRight: Math.max(right, 28) };
  return (
    <>
      <VerticalFade style={styles.light} rgb="255,255,255" alpha={0.1} strongEdge="top" />
      <View style={[styles.words, sides, { paddingTop: top + 64 }]}>
        <Text maxFontSizeMultiplier={1.4} style={styles.brand}>
          {t('app.updateBrand')}
        </Text>
        <Text maxFontSizeMultiplier={1.4} style={styles.title}>
          {title}
        </Text>
        {sub !== '' && (
          <Text maxFontSizeMultiplier={1.4} style={styles.sub}>
            {sub}
          </Text>
        )}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  light: { top: 0, height: '55%' },
  words: { alignSelf: 'center', width: '100%', maxWidth: 560 },
  brand: {
    color: 'rgba(255,255,255,0.64)',
    fontSize: 13,
    lineHeight: 18,
    fontWeight: '600',
    letterSpacing: 2,
  },
  title: { marginTop: 12, color: '#fff', fontSize: 34, lineHeight: 42, fontWeight: '700' },
  sub: { marginTop: 12, color: 'rgba(255,255,255,0.78)', fontSize: 17, lineHeight: 25 },
});
