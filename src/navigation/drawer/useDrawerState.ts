import { drawerStore } from './drawerState';

export type SidebarState = 'drawer' | 'docked' | 'hidden';

export const useSidebarState = (): SidebarState =>
  drawerStore.use(({ dockable, hidden }) => (!dockable ? 'drawer' : hidden ? 'hidden' : 'docked'));
export const useSidebarDocked = () => drawerStore.use(({ dockable, hidden }) => dockable && !hidden);
export const useSidebarHidden = () => drawerStore.use(({ hidden }) => hidden);
export const useDrawerOpen = () => drawerStore.use(({ open }) => open);
/** The overlay drawer is drawn only while some of it can be seen. */
export const useDrawerMounted = () =>
  drawerStore.use(({ open, dragging, animating }) => open || dragging || animating);
export const useDrawerSwipeBlocked = () => drawerStore.use(({ swipeBlocks }) => swipeBlocks > 0);
