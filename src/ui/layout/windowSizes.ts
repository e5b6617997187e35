// All sizes are in points.
export const TABLET_MIN_SIDE = 600;
/** Wider windows have room for the sidebar beside the page. */
export const DOCK_MIN_WIDTH = 860;
export const SIDEBAR_WIDTH = 300;

/** Maximum width of transcripts, rooms, shared chats and files. */
export const READING_WIDTH = 752;
/** Maximum width of lists and settings. */
export const PAGE_WIDTH = 720;
export const SHEET_WIDTH = 540;

export const isTabletWindow = (width: number, height: number) => Math.min(width, height) >= TABLET_MIN_SIDE;

/** True on a phone in landscape, where controls have to stand side by side. */
export const isFlatWindow = ({ width, height }: { width: number; height: number }) =>
  width >= TABLET_MIN_SIDE && height < TABLET_MIN_SIDE;

export const canDockSidebar = (width: number, height: number) =>
  isTabletWindow(width, height) && width >= DOCK_MIN_WIDTH;
