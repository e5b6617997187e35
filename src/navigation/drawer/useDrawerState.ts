import type { SidebarState } from '@/ui/layout/sidebar';
import type { DrawerState } from './drawerMachine';
import { drawerStore } from './drawerState';

const sidebarOf = ({ dockable, hidden }: DrawerState): SidebarState =>
  !dockable ? 'drawer' : hidden ? 'hidden' : 'docked';

export const sidebarState = () => sidebarOf(drawerStore.get());
export const useSidebarHidden = () => drawerStore.use(({ hidden }) => hidden);
export const useDrawerOpen = () => drawerStore.use(({ open }) => open);
export const useDrawerMounted = () =>
  drawerStore.use(({ open, dragging, animating }) => open || dragging || animating);
