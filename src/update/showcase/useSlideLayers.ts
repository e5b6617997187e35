import { useCallback, useEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { useNativeDriver } from '@/ui/motion';
import type { PosterSlide } from './showcaseAnswer';

/** Time until the next slide. */
const ADVANCE_MS = 3500;
const FADE_MS = 700;
/** If the picture isn't loaded after this time, the slide appears with its color only. */
const PICTURE_WAIT_MS = 600;

/** A rendered slide. Two are rendered while one fades into the next. */
type Layer = { id: number; index: number; opacity: Animated.Value };

let lastLayerId = 0;
const createLayer = (index: number, opacity: 0 | 1): Layer => {
  lastLayerId += 1;
  return { id: lastLayerId, index, opacity: new Animated.Value(opacity) };
};

const frontOf = (layers: readonly [Layer, Layer?]): Layer => layers[1] ?? layers[0];

/** Shows one slide after the other. `front` is the layer with the current slide. */
export function useSlideLayers(slides: readonly PosterSlide[]) {
  const prefersReducedMotion = useReducedMotion();
  const [layers, setLayers] = useState<readonly [Layer, Layer?]>(() => [createLayer(0, 1)]);
  const [loadedUri, setLoadedUri] = useState<string>();
  const count = slides.length;
  const front = frontOf(layers);
  const current = slides[front.index];

  const showSlide = useCallback(
    (index: number) => {
      if (count < 2) return;
      setLayers((before) => {
        const previous = frontOf(before);
        previous.opacity.stopAnimation();
        previous.opacity.setValue(1);
        // Wraps around at both ends.
        return [previous, createLayer(((index % count) + count) % count, 0)];
      });
    },
    [count],
  );

  const isFading = layers.length === 2;
  const isReady = !current?.uri || current.uri === loadedUri;
  useEffect(() => {
    if (!isFading) return;
    const fadeIn = () =>
      Animated.timing(front.opacity, {
        toValue: 1,
        duration: prefersReducedMotion ? 0 : FADE_MS,
        easing: Easing.inOut(Easing.quad),
        useNativeDriver,
      }).start(({ finished }) => {
        if (finished) setLayers((latest) => (frontOf(latest) === front ? [front] : latest));
      });
    const timer = setTimeout(fadeIn, isReady || prefersReducedMotion ? 0 : PICTURE_WAIT_MS);
    return () => clearTimeout(timer);
  }, [isFading, front, isReady, prefersReducedMotion]);

  useEffect(() => {
    if (prefersReducedMotion) return;
    const timer = setTimeout(() => showSlide(front.index + 1), ADVANCE_MS);
    return () => clearTimeout(timer);
  }, [front, showSlide, prefersReducedMotion]);

  return { layers, front, current, showSlide, noteLoaded: setLoadedUri };
}
