import type { HostInstance, View } from 'react-native';
import type { OpenChat } from '@/chat/openChat';
import type { SpokenRows } from '@/conversations/calls/spokenRows';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { createStore } from '@/lib/store';
import type { RowListHandle } from '@/ui/list/RowList';

export const OPEN_WINDOW_ROWS = 6;

export const transcriptState = (rows: readonly ChatRow[]) => ({
  /** Changed only through `rowChanges.ts`. */
  chatRows: createStore(rows),
  /** What was said in a call and isn't in the saved messages yet. */
  voiceRows: createStore<SpokenRows>([]),
  /** How many of the newest rows the list contains. */
  windowRows: createStore(OPEN_WINDOW_ROWS),
});

export const transcriptViews = () => ({
  views: {
    /** The visible area in which the list scrolls. */
    frame: null as View | null,
    list: null as RowListHandle | null,
    /** By message id. */
    rows: new Map<string, View>(),
    /** Open forms and requests that need the user. */
    forms: new Set<View>(),
    /** The text field in one of these forms that the user is typing in. */
    focusedField: null as HostInstance | null,
    /** An empty view below the last row. */
    endMarker: null as View | null,
    /** When the reader last put a finger on the list. */
    touchedAt: 0,
    /** How many rows the list renders at first. The others follow a moment later. */
    mountCap: OPEN_WINDOW_ROWS,
  },
});

/** Adds older rows to the list, so that it has at least this many. */
export function widenWindow({ windowRows }: OpenChat, rows: number) {
  if (rows > windowRows.get()) windowRows.set(rows);
}

export const resetMountCap = ({ views }: OpenChat) => {
  views.mountCap = OPEN_WINDOW_ROWS;
};

export const setVoiceRows = ({ voiceRows }: Pick<OpenChat, 'voiceRows'>, rows: SpokenRows) =>
  voiceRows.set(rows);
