/*
 * Draws slides as stacked layers, with page dots if there are several, and lets the user swipe
 * between them. useSlideLayers supplies the layers, the front one and the current slide. A
 * finished swipe asks it for another index through showSlide, and a picture that loads in the
 * front layer is passed back through noteLoaded. An effect hands each new current slide to the
 * caller. An empty list draws nothing.
 */
import { type ReactNode, useEffect, useMemo, useRef } from 'react';
import { Animated, PanResponder, Platform, StyleSheet, View } from 'react-native';
import { SlideView } from './SlideView';
import type { PosterSlide } from './showcaseAnswer';
import { useSlideLayers } from './useSlideLayers';

const SWIPE_START_DISTANCE = 14;
/**
 * A swipe can begin and still change nothing: 30 is past the start distance of 14 but short of 40.
 */
const SWIPE_CHANGE_DISTANCE = 40;
/** Lets the carousel handle horizontal swipes; browsers would go back or forward. */
const webTouchStyle: object | false = Platform.OS === 'web' && { touchAction: 'pan-y' };

type ShowcaseCarouselProps = {
  /**
   * The ids must differ, because they are the keys of the page dots.
   */
  slides: readonly PosterSlide[];
  /** Shows pictures in full instead of filling the screen. */
  contained: boolean;
  /** Called whenever another slide appears. */
  onSlide: (slide: PosterSlide) => void;
  /** Distance of the page dots from the bottom. */
  dotsBottom: number;
  dotsOpacity?: Animated.Value;
  /**
   * Drawn above the slides and below the page dots, within the area that handles swipes.
   */
  children?: ReactNode;
};

/** The key restarts the carousel when the slides change. */
export const ShowcaseCarousel = (props: ShowcaseCarouselProps) =>
  props.slides.length > 0 && (
    <Slides key={props.slides.map(({ id, uri }) => `${id} ${uri}`).join()} {...props} />
  );

function Slides(props: ShowcaseCarouselProps) {
  const { slides, contained, onSlide, dotsBottom, dotsOpacity, children } = props;
  const { layers, front, current, showSlide, noteLoaded } = useSlideLayers(slides);
  // Holds the newest callback and index. Without it, the effect would have to run again for each
  // new `onSlide`, and the pan responder, which is kept between renders, would go on using an old
  // index.
  const latest = useRef({ onSlide, index: front.index });
  latest.current = { onSlide, index: front.index };
  useEffect(() => {
    if (current) latest.current.onSlide(current);
  }, [current]);

  const swipes = useMemo(
    () =>
      PanResponder.create({
        // Takes only moves that are clearly horizontal: 30 across and 10 down qualifies, as 30 >
        // 15, but 30 across and 25 down doesn't, as 30 < 37.5.
        onMoveShouldSetPanResponder: (_, { dx, dy }) =>
          Math.abs(dx) > SWIPE_START_DISTANCE && Math.abs(dx) > 1.5 * Math.abs(dy),
        onPanResponderRelease: (_, { dx }) => {
          // A swipe to the left has a negative `dx` and leads to the next slide: from index 1, -50
          // gives 1 + 1 = 2. The index isn't limited here, so at the ends showSlide receives -1 or
          // `slides.length`.
          if (Math.abs(dx) >= SWIPE_CHANGE_DISTANCE) showSlide(latest.current.index - Math.sign(dx));
        },
      }),
    [showSlide],
  );

  return (
    <View {...swipes.panHandlers} style={[StyleSheet.absoluteFill, webTouchStyle]}>
      {layers.map((layer) => {
        // An empty layer, or one whose index has no slide, draws nothing.
        const slide = layer && slides[layer.index];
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
            <View key={id} style={[styles.dot, index === front.index && styles.current]} />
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
