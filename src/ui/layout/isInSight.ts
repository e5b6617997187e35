import { type HostInstance, Platform } from 'react-native';

/** In browsers, what stands around a modal may have no height, and cuts nothing off. */
const cutsOff = (around: unknown): boolean =>
  Platform.OS !== 'web' || !(around instanceof Element) || getComputedStyle(around).overflowY !== 'visible';

/** Whether a view is on screen from its top to its end: nothing around it cuts it off, as a list does. */
export function isInSight(view: HostInstance): boolean {
  const { top, bottom } = view.getBoundingClientRect();
  for (let around = view.parentElement; around; around = around.parentElement) {
    const edges = around.getBoundingClientRect();
    if ((top < edges.top - 1 || bottom > edges.bottom + 1) && cutsOff(around)) return false;
  }
  return true;
}
