import { useEffect, useReducer, useRef, useState } from 'react';
import { useSharedValue, withTiming } from 'react-native-reanimated';
import { useReducedMotion } from '@/platform/screen/reducedMotion';
import { createZoom, HOME, type PicturePoint, ZOOMED, type Zoom } from './pictureZoom';
import {
  learnReadingWidth,
  loadReadingWidth,
  readPicture,
  rememberSpot,
  type StartPoint,
  zoomLimits,
} from './readingZoom';

const MODE_MS = 240;

export type PictureZoomOptions = {
  id: string;
  fit: { readonly w: number; readonly h: number };
  points: number;
  reading: boolean;
  start?: () => StartPoint | null;
  usual?: PicturePoint;
};

export function usePictureZoom(options: PictureZoomOptions) {
  const { id, points, reading } = options;
  const { w, h } = options.fit;
  const anim = useSharedValue<Zoom>(HOME);
  const newest = useRef(options);
  newest.current = options;
  const [, drawAgain] = useReducer((times: number) => times + 1, 0);

  const [zoom] = useState(() => {
    const model = createZoom({
      show: (next) => anim.set(next),
      glide: (next, ms) => anim.set(withTiming(next, { duration: ms })),
    });
    const read = (ms: number) => {
      const { id: shown, start, usual } = newest.current;
      return readPicture(model, shown, start?.() ?? null, ms, usual);
    };
    return Object.assign(model, {
      /** The current zoom as a shared value, for views that move with the picture. */
      anim,
      isReading: false,
      read,
      reread: () => read(0),
      keep: () => rememberSpot(model, newest.current.id),
      pinched() {
        if (zoom.isReading) learnReadingWidth(model, newest.current.id);
      },
    });
  });
  zoom.limits = zoomLimits(id, w, points);
  zoom.isStill = useReducedMotion();

  useEffect(() => {
    loadReadingWidth(id).then(
      (isNews) => isNews && newest.current.id === id && drawAgain(),
      () => {},
    );
  }, [id]);

  const lastWidth = useRef(0);
  useEffect(() => {
    zoom.fit = { w, h };
    zoom.refit(lastWidth.current);
    lastWidth.current = w;
    zoom.settle();
  }, [zoom, w, h]);

  const hasPicture = w > 0 && h > 0;
  useEffect(() => {
    if (!hasPicture || zoom.isReading === reading) return;
    zoom.isReading = reading;
    if (!reading) {
      zoom.keep();
      zoom.glide(HOME, MODE_MS);
    } else if (zoom.current().s <= ZOOMED) zoom.read(MODE_MS);
  }, [zoom, hasPicture, reading]);

  useEffect(
    () => () => {
      if (zoom.isReading) zoom.keep();
      zoom.stopCoast();
    },
    [zoom],
  );
  return zoom;
}
