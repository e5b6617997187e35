import sharp from 'sharp';
import { refuse } from '../core/http';
import { drawPicture } from './drawPicture';
import { askReader } from './reader';

// A short malicious SVG can take hours, and only ending the process stops it.
sharp.block({ operation: ['VipsForeignLoadSvgFile'] });

export const pictureOf = (path: string, width: number) =>
  drawPicture(path, width)
    .catch(() => askReader('drawing', path, width))
    .catch(() => refuse(422, 'This picture can’t be read'));
