/** A window whose shorter side is at least this is laid out as a tablet. */
export const TABLET_MIN_SIDE = 600;
/** The least width at which the sidebar may stand beside the content. */
export const DOCK_MIN_WIDTH = 860;
export const SIDEBAR_WIDTH = 300;

/** Column of pages that are read: transcripts, rooms, shared chats and files. */
export const READING_WIDTH = 752;
/** Column of lists and settings. */
export const PAGE_WIDTH = 720;
export const SHEET_WIDTH = 540;

export const isTabletWindow = (width: number, height: number) => Math.min(width, height) >= TABLET_MIN_SIDE;

/** A phone on its side: there, things stand side by side that find no room below each other. */
export const isFlatWindow = ({ width, height }: { width: number; height: number }) =>
  width >= TABLET_MIN_SIDE && height < TABLET_MIN_SIDE;

export const canDockSidebar = (width: number, height: number) =>
  isTabletWindow(width, height) && width >= DOCK_MIN_WIDTH;
