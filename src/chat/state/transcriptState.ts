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
    frame: null as View | null,
    list: null as RowListHandle | null,
    /** By message id. */
    rows: new Map<string, View>(),
    /** Open forms and requests that need the user. */
    forms: new Set<View>(),
    typedField: null as HostInstance | null,
    end: null as View | null,
    touchedAt: 0,
    /** How many rows the list renders at once. */
    mountCap: OPEN_WINDOW_ROWS,
  },
});

export function widenWindow({ windowRows }: OpenChat, rows: number) {
  if (rows > windowRows.get()) windowRows.set(rows);
}

export const drawFewRows = ({ views }: OpenChat) => {
  views.mountCap = OPEN_WINDOW_ROWS;
};

export const showSpoken = ({ voiceRows }: Pick<OpenChat, 'voiceRows'>, rows: SpokenRows) =>
  voiceRows.set(rows);
