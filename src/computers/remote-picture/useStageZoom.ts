import { useEffect, useRef, useState } from 'react';
import { fitFrame } from '../live-frame/frameSize';
import { HOME } from './pictureZoom';
import { type PictureZoomOptions, usePictureZoom } from './usePictureZoom';

const NOWHERE = { w: 0, h: 0 };

type StageZoomOptions = Omit<PictureZoomOptions, 'fit'> & {
  picture: { readonly width: number; readonly height: number } | null;
};

export function useStageZoom({ picture, ...options }: StageZoomOptions) {
  const [layout, setLayout] = useState(NOWHERE);
  const fitted = picture ? fitFrame(layout, picture) : NOWHERE;
  const fit = { w: Math.round(fitted.w), h: Math.round(fitted.h) };
  const zoom = usePictureZoom({ ...options, fit });

  const shape = picture ? Math.round((picture.width / picture.height) * 1000) : 0;
  const lastShape = useRef(shape);
  useEffect(() => {
    if (lastShape.current === shape) return;
    lastShape.current = shape;
    if (!(zoom.isReading && zoom.reread())) zoom.set(HOME);
  }, [zoom, shape]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: `layout` only triggers the effect; the zoom already has the new size
  useEffect(() => zoom.settle(), [zoom, layout]);

  const measure = ({ width, height }: { width: number; height: number }) => {
    zoom.layout = { w: width, h: height };
    setLayout(zoom.layout);
  };
  return { zoom, fit, layout, measure };
}
