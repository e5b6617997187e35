import { useEffect, useRef, useState } from 'react';
import { fitFrame } from '../live-frame/frameSize';
import { HOME } from './pictureZoom';
import { type PictureZoomOptions, usePictureZoom } from './usePictureZoom';

const NO_SIZE = { w: 0, h: 0 };

type StageZoomOptions = Omit<PictureZoomOptions, 'fit'> & {
  picture: { readonly width: number; readonly height: number } | null;
};

/** The zoom of a picture that is fitted into its stage. The stage must call `measure` on layout. */
export function useStageZoom({ picture, ...options }: StageZoomOptions) {
  const [layout, setLayout] = useState(NO_SIZE);
  const fitted = picture ? fitFrame(layout, picture) : NO_SIZE;
  const fit = { w: Math.round(fitted.w), h: Math.round(fitted.h) };
  const zoom = usePictureZoom({ ...options, fit });

  /** Rounded, so that pictures of the same screen in other sizes don't reset the zoom. */
  const aspectRatio = picture ? Math.round((picture.width / picture.height) * 1000) / 1000 : 0;
  const lastAspectRatio = useRef(aspectRatio);
  useEffect(() => {
    if (lastAspectRatio.current === aspectRatio) return;
    lastAspectRatio.current = aspectRatio;
    const isZoomedToRead = zoom.isReading && zoom.zoomToRead(0);
    if (!isZoomedToRead) zoom.set(HOME);
  }, [zoom, aspectRatio]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: `layout` only triggers the effect; the zoom already has the new size
  useEffect(() => zoom.settle(), [zoom, layout]);

  const measure = ({ width, height }: { width: number; height: number }) => {
    zoom.layout = { w: width, h: height };
    setLayout(zoom.layout);
  };
  return { zoom, fit, layout, measure };
}
