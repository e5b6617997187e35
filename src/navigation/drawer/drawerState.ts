import { Dimensions } from 'react-native';
import { ImpactFeedbackStyle, impactAsync } from '@/platform/screen/haptics';
import { keyboard } from '@/platform/screen/keyboard';
import { createDrawer, type DrawerPort } from './drawerMachine';
import { widthOfDrawer } from './drawerMotion';

/**
 * Stands in until `connectPanel` is called: browsers load the panel and its animation library after the first
 * screen.
 */
let panel: DrawerPort = { start: (_target, _motion, onEnd) => onEnd(), stop: () => 0, set() {} };

export function connectPanel(port: DrawerPort) {
  panel = port;
  panel.set(isDrawerOpen() ? 1 : 0);
}

const port: DrawerPort = {
  start: (...animation) => panel.start(...animation),
  stop: () => panel.stop(),
  set: (position) => panel.set(position),
};
const drawer = createDrawer(port, {
  width: () => widthOfDrawer(Dimensions.get('window').width),
  now: Date.now,
  dismissKeyboard: keyboard.dismiss,
  vibrate: () => impactAsync(ImpactFeedbackStyle.Light),
});

export const drawerStore = drawer.store;
export const openDrawer = drawer.open;
export const closeDrawer = drawer.close;
export const closeDrawerFromBack = drawer.closeFromBack;
export const drawerClosedByBackWithin = drawer.closedByBackWithin;

let isOpeningRequested = false;
/** Opens the drawer as soon as the next page is on screen. */
export const openDrawerAfterNavigation = () => {
  isOpeningRequested = true;
};
export function takeOpenDrawerRequest(): boolean {
  const isRequested = isOpeningRequested;
  isOpeningRequested = false;
  return isRequested;
}

export const isDrawerOpen = () => drawer.store.get().open;
export const pressSidebar = drawer.pressSidebarButton;
export const setDrawerDockable = drawer.setDockable;
export const beginDrawerDrag = drawer.beginDrag;
export const dragDrawer = drawer.drag;
export const endDrawerDrag = drawer.endDrag;
export const cancelDrawerDrag = drawer.cancelDrag;
export const onDrawerReveal = drawer.onReveal;
