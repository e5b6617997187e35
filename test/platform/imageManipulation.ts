import type * as Device from '@/platform/imageManipulation';
import { cacheFolder, readBase64, writeBase64 } from './fileSystem';

let made = 0;

/** Keeps the bytes as they are, so that tests choose the size of the result. Fails when there is no file. */
export const squareJpeg: typeof Device.squareJpeg = async (uri) => {
  made += 1;
  const result = `${cacheFolder}ImageManipulator/${made}.jpg`;
  await writeBase64(result, await readBase64(uri));
  return result;
};
