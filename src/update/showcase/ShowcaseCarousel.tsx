import { type ReactNode, useEffect, useMemo, useRef } from 'react';
import { Animated, PanResponder, Platform, StyleSheet, View } from 'react-native';
import { SlideView } from './SlideView';
import type { PosterSlide } from './showcaseAnswer';
import { useLayers } from './useLayers';

const SWIPE_STARTS = 14;
const SWIPE_TURNS = 40;
/** Lets the carousel handle horizontal swipes; browsers would go back or forward. */
const keepsSwipes: object | false = Platform.OS === 'web' && { touchAction: 'pan-y' };

type ShowcaseCarouselProps = {
  slides: readonly PosterSlide[];
  contained: boolean;
  onSlide: (slide: PosterSlide) => void;
  dotsBottom: number;
  dotsOpacity?: Animated.Value;
  children?: ReactNode;
};

/** The key restarts the carousel when the slides change. */
export const ShowcaseCarousel = (props: ShowcaseCarouselProps) =>
  props.slides.length > 0 && (
    <Slides key={props.slides.map(({ id, uri }) => `${id} ${uri}`).join()} {...props} />
  );

function Slides(props: ShowcaseCarouselProps) {
  const { slides, contained, onSlide, dotsBottom, dotsOpacity, children } = props;
  const { layers, front, current, go, noteLoaded } = useLayers(slides);
  const newest = useRef({ onSlide, at: front.at });
  newest.current = { onSlide, at: front.at };
  useEffect(() => {
    if (current) newest.current.onSlide(current);
  }, [current]);

  const swipes = useMemo(
    () =>
      PanResponder.create({
        onMoveShouldSetPanResponder: (_, { dx, dy }) =>
          Math.abs(dx) > SWIPE_STARTS && Math.abs(dx) > 1.5 * Math.abs(dy),
        onPanResponderRelease: (_, { dx }) => {
          if (Math.abs(dx) >= SWIPE_TURNS) go(newest.current.at - Math.sign(dx));
        },
      }),
    [go],
  );

  return (
    <View {...swipes.panHandlers} style={[StyleSheet.absoluteFill, keepsSwipes]}>
      {layers.map((layer) => {
        const slide = layer && slides[layer.at];
        return (
          slide && (
            <Animated.View
              key={layer.id}
              aria-hidden={layer !== front}
              style={[styles.layer, { opacity: layer.opacity }]}
            >
              <SlideView
                slide={slide}
                contained={contained}
                onLoad={() => layer === front && noteLoaded(slide.uri)}
              />
            </Animated.View>
          )
        );
      })}
      {children}
      {slides.length > 1 && (
        <Animated.View aria-hidden style={[styles.dots, { bottom: dotsBottom, opacity: dotsOpacity }]}>
          {slides.map(({ id }, index) => (
            <View key={id} style={[styles.dot, index === front.at && styles.current]} />
          ))}
        </Animated.View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  // Without pointer events, browsers don't let the user drag the picture away.
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  dots: {
    position: 'absolute',
    left: 0,
    right: 0,
    flexDirection: 'row',
    justifyContent: 'center',
    gap: 6,
    pointerEvents: 'none',
  },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: 'rgba(255,255,255,0.4)' },
  current: { width: 18, backgroundColor: '#fff' },
});
