import { useSyncExternalStore } from 'react';

/** An overlay drawer, or beside the content: shown, or hidden by the user. */
export type SidebarState = 'drawer' | 'docked' | 'hidden';

type SidebarPort = {
  state(): SidebarState;
  subscribe(listener: () => void): () => void;
  /** Opens the drawer, or shows and hides the docked sidebar. */
  press(): void;
};

let port: SidebarPort = { state: () => 'drawer', subscribe: () => () => {}, press: () => {} };

/** The shell, which owns the drawer, joins it to the headers at start. */
export const connectSidebar = (sidebar: SidebarPort) => {
  port = sidebar;
};

const subscribe = (listener: () => void) => port.subscribe(listener);
const state = () => port.state();

export const useSidebar = (): SidebarState => useSyncExternalStore(subscribe, state, state);
export const pressSidebar = () => port.press();
