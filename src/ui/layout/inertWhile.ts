import { Platform } from 'react-native';

type Covered = { 'aria-hidden': boolean };

/**
 * For a view below a layer in the same window: hides the view from screen readers and, in browsers, from the
 * keyboard. Modals and pages do this by themselves.
 */
export const inertWhile = (isLayerOpen: boolean): Covered => ({
  'aria-hidden': isLayerOpen,
  ...(Platform.OS === 'web' && { inert: isLayerOpen }),
});
