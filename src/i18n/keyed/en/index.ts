import { account } from './account';
import { frame } from './frame';

export const TRANSLATION_EN = {
  ...frame,
  ...account,
} as const;
