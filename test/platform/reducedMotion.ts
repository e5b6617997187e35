import type * as Device from '@/platform/reducedMotion';

export const useReducedMotion: typeof Device.useReducedMotion = () => false;
