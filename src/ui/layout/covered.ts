import { Platform } from 'react-native';

type Covered = { 'aria-hidden': boolean };

/** For a view that something else in the same window lies over: meanwhile nobody hears of it or gets into it by keys. */
export const coveredBy = (isLayerOpen: boolean): Covered => ({
  'aria-hidden': isLayerOpen,
  ...(Platform.OS === 'web' && { inert: isLayerOpen }),
});
