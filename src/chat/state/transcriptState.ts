import type { HostInstance, View } from 'react-native';
import type { OpenChat } from '@/chat/openChat';
import type { SpokenRows } from '@/conversations/calls/spokenRows';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { createStore } from '@/lib/store';
import type { RowListHandle } from '@/ui/list/RowList';

/** The number of rows in the list when a chat opens. */
export const OPEN_WINDOW_ROWS = 6;

export const transcriptState = (rows: readonly ChatRow[]) => ({
  /** Changed only through `rowChanges.ts`. */
  chatRows: createStore(rows),
  /** Text of a call that isn't in the saved messages yet. */
  voiceRows: createStore<SpokenRows>([]),
  /** How many of the newest rows are in the list. */
  windowRows: createStore(OPEN_WINDOW_ROWS),
});

/** Views of the transcript, to measure and scroll them. */
export const transcriptViews = () => ({
  views: {
    frame: null as View | null,
    list: null as RowListHandle | null,
    /** By message id. */
    rows: new Map<string, View>(),
    /** Open forms and requests. */
    forms: new Set<View>(),
    /** The focused field in one of them. */
    typedField: null as HostInstance | null,
    /** Marks the end of the last row. */
    end: null as View | null,
    touchedAt: 0,
    /** How many rows the list renders at once. */
    mountCap: OPEN_WINDOW_ROWS,
  },
});

/** Adds older rows to the list. They are never removed again. */
export function widenWindow({ windowRows }: OpenChat, rows: number) {
  if (rows > windowRows.get()) windowRows.set(rows);
}

/** Back at the end, the list renders few rows at once again. */
export const drawFewRows = ({ views }: OpenChat) => {
  views.mountCap = OPEN_WINDOW_ROWS;
};

export const showSpoken = ({ voiceRows }: Pick<OpenChat, 'voiceRows'>, rows: SpokenRows) =>
  voiceRows.set(rows);
