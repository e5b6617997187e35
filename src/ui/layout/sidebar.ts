import { useSyncExternalStore } from 'react';

/** `drawer`: slides over the content. `docked`: beside the content. `hidden`: docked, but closed by the user. */
export type SidebarState = 'drawer' | 'docked' | 'hidden';

type SidebarPort = {
  state(): SidebarState;
  subscribe(listener: () => void): () => void;
  press(): void;
};

let port: SidebarPort = { state: () => 'drawer', subscribe: () => () => {}, press: () => {} };

export const connectSidebar = (sidebar: SidebarPort) => {
  port = sidebar;
};

const subscribe = (listener: () => void) => port.subscribe(listener);
const state = () => port.state();

export const useSidebar = (): SidebarState => useSyncExternalStore(subscribe, state, state);
export const pressSidebar = () => port.press();
