import sharp from 'sharp';
import { refuse } from '../core/http';
import { drawPicture } from './drawPicture';
import { askReader } from './reader';

// A few letters of a drawing can take hours, and nothing ends that but the end of the process.
sharp.block({ operation: ['VipsForeignLoadSvgFile'] });

export const pictureOf = (path: string, width: number) =>
  drawPicture(path, width)
    .catch(() => askReader('drawing', path, width))
    .catch(() => refuse(422, 'This picture can’t be read'));
