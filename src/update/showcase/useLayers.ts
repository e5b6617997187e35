/*
 * Runs a slide show as a stack of one or two layers. `go` puts a transparent layer over the
 * current one; an effect fades it in once `noteLoaded` has reported its picture or the wait is
 * over, then drops the lower layer. Unless motion is reduced, another effect calls `go` for the
 * next slide.
 */
import { useCallback, useEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { useNativeDriver } from '@/ui/motion';
import type { PosterSlide } from './showcaseAnswer';

const ADVANCE_MS = 3500;
const FADE_MS = 700;
/** If the picture isn't loaded after this time, the slide appears with its color only. */
const PICTURE_WAIT_MS = 600;

/** A rendered slide. Two are rendered while one fades into the next. */
type Layer = { id: number; at: number; opacity: Animated.Value };

let layersMade = 0;
const layerAt = (at: number, opacity: 0 | 1): Layer => {
  layersMade += 1;
  return { id: layersMade, at, opacity: new Animated.Value(opacity) };
};

const frontOf = (layers: readonly [Layer, Layer?]): Layer => layers[1] ?? layers[0];

export function useLayers(slides: readonly PosterSlide[]) {
  const isReduced = useReducedMotion();
  const [layers, setLayers] = useState<readonly [Layer, Layer?]>(() => [layerAt(0, 1)]);
  const [loaded, setLoaded] = useState<string>();
  const count = slides.length;
  const front = frontOf(layers);
  const current = slides[front.at];

  const go = useCallback(
    (index: number) => {
      if (count < 2) return;
      setLayers((before) => {
        const below = frontOf(before);
        // A change during a fade makes the half-faded layer the lower one, so it becomes opaque at
        // once.
        below.opacity.stopAnimation();
        below.opacity.setValue(1);
        // With 3 slides, -1 becomes 2 and 3 becomes 0.
        return [below, layerAt(((index % count) + count) % count, 0)];
      });
    },
    [count],
  );

  const isFading = layers.length === 2;
  const isReady = !current?.uri || current.uri === loaded;
  useEffect(() => {
    if (!isFading) return;
    const fadeIn = () =>
      Animated.timing(front.opacity, {
        toValue: 1,
        duration: isReduced ? 0 : FADE_MS,
        easing: Easing.inOut(Easing.quad),
        useNativeDriver,
      }).start(({ finished }) => {
        // If `go` has added a newer layer meanwhile, the state stays as it is.
        if (finished) setLayers((now) => (frontOf(now) === front ? [front] : now));
      });
    // A picture that loads during the wait reruns this effect, which then fades without further
    // delay.
    const timer = setTimeout(fadeIn, isReady || isReduced ? 0 : PICTURE_WAIT_MS);
    return () => clearTimeout(timer);
  }, [isFading, front, isReady, isReduced]);

  // Dropping the lower layer keeps the same `front` object, so the time includes the wait and the
  // fade.
  useEffect(() => {
    if (isReduced) return;
    const timer = setTimeout(() => go(front.at + 1), ADVANCE_MS);
    return () => clearTimeout(timer);
  }, [front, go, isReduced]);

  return { layers, front, current, go, noteLoaded: setLoaded };
}
