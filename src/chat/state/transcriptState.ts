import type { HostInstance, View } from 'react-native';
import type { OpenChat } from '@/chat/openChat';
import type { SpokenRows } from '@/conversations/calls/spokenRows';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { createStore } from '@/lib/store';
import type { RowListHandle } from '@/ui/list/RowList';

/** Rows in the list when a chat opens. */
export const OPEN_WINDOW_ROWS = 6;

export const transcriptState = (rows: readonly ChatRow[]) => ({
  /** The transcript. Changed with `changeRows` and its like only. */
  chatRows: createStore(rows),
  /** What is said in a call, until history has it. */
  voiceRows: createStore<SpokenRows>([]),
  /** So many of the newest rows are in the list. */
  windowRows: createStore(OPEN_WINDOW_ROWS),
});

/** The transcript on screen, for those who measure and move it. */
export const transcriptViews = () => ({
  views: {
    frame: null as View | null,
    list: null as RowListHandle | null,
    /** By the id of their message. */
    rows: new Map<string, View>(),
    /** What waits for the user. */
    forms: new Set<View>(),
    /** What has the focus in one of them. */
    typedField: null as HostInstance | null,
    /** Where the last row ends. */
    end: null as View | null,
    touchedAt: 0,
    /** So many rows the list draws at once. */
    mountCap: OPEN_WINDOW_ROWS,
  },
});

/** The list gets more of the older rows; it never lets go of any. */
export function widenWindow({ windowRows }: OpenChat, rows: number) {
  if (rows > windowRows.get()) windowRows.set(rows);
}

/** Back at the end, the list draws few rows at once again. */
export const drawFewRows = ({ views }: OpenChat) => {
  views.mountCap = OPEN_WINDOW_ROWS;
};

/** What was said in a call of the chat. */
export const showSpoken = ({ voiceRows }: Pick<OpenChat, 'voiceRows'>, rows: SpokenRows) =>
  voiceRows.set(rows);
