import type * as Device from '@/platform/files/appendToFile';
import { fileBytes, putFileBytes } from './fileSystem';

export const appendToFile: typeof Device.appendToFile = async (from, to) =>
  putFileBytes(to, Buffer.concat([fileBytes(to), fileBytes(from)]));
