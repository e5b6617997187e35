import { memo } from 'react';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { AssistantRow } from './reply/AssistantRow';
import { UserRow } from './UserRow';

/** One row of the transcript. It is drawn again only when the row itself has changed. */
export const TranscriptRow = memo(({ row }: { row: ChatRow }) =>
  row.role === 'user' ? <UserRow row={row} /> : <AssistantRow row={row} />,
);
