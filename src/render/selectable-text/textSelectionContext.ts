import { createContext } from 'react';

type MoreItem = { label: string; onPress: (rowId: string | null) => void };

/** What a screen puts into the menu over selected message text. */
export type MessageTextSelectionMenu = {
  label: string;
  onSelect: (selected: string, rowId: string | null) => void;
  more?: readonly MoreItem[] | ((rowId: string | null) => readonly MoreItem[] | null);
  /** A new number drops the selection. */
  clearToken?: number;
  onInteract?: () => void;
};

/** Without a value the menu holds no items of ours. */
export const MessageTextSelectionContext = createContext<MessageTextSelectionMenu | null>(null);

/** The message that a text belongs to. */
export const MessageTextSelectionRowContext = createContext<string | null>(null);
