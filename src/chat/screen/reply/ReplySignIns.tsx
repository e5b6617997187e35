import { answerBrowserSignIn } from '@/chat/asks/answerBrowserSignIn';
import { browserCardsByMessage } from '@/chat/asks/browserSignIns';
import { useChat } from '@/chat/state/ChatContext';
import { displayItems } from '@/chat/transcript/displayItems';
import { BrowserSignInCard } from '@/cloud-browser/sign-in/BrowserSignInCard';
import {
  type BrowserLoginNote,
  distinctLoginNotes,
  useBrowserLogins,
} from '@/cloud-browser/sign-in/loginNotes';
import type { ToolRowGroup } from '@/render/steps/rows/toolRowGroups';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { AskedBy } from './AskedBy';
import { ScrolledIntoView } from './ScrolledIntoView';

/** Requests to sign in to a site in the assistant's browser. */
type Notes = readonly BrowserLoginNote[];
type SignInsProps = { rowId: string; filter: (notes: Notes) => Notes };

const belongsTo = ({ call_id }: BrowserLoginNote, { tools }: ToolRowGroup) =>
  tools.some(({ id }) => id === call_id);

/** Shown below a reply: open requests, and those that belong to no step in its text. */
export const ReplySignIns = ({ rowId, groups }: { rowId: string; groups: readonly ToolRowGroup[] }) => (
  <SignIns
    rowId={rowId}
    filter={(notes) =>
      notes.filter((note) => note.status === 'pending' || !groups.some((group) => belongsTo(note, group)))
    }
  />
);

/** Shown beside the steps that asked for them, once they are settled. */
export const StepSignIns = ({ rowId, group }: { rowId: string; group: ToolRowGroup }) => (
  <SignIns
    rowId={rowId}
    filter={(notes) =>
      distinctLoginNotes(notes.filter((note) => note.status !== 'pending' && belongsTo(note, group)))
    }
  />
);

/** Most chats have no requests: their replies then don't follow the rows of the chat. */
function SignIns(props: SignInsProps) {
  const notes = useBrowserLogins(useChat().conversationId.use());
  return notes.length > 0 && <FilteredSignIns notes={notes} {...props} />;
}

function FilteredSignIns({ notes, rowId, filter }: SignInsProps & { notes: Notes }) {
  const chat = useChat();
  const isGuest = chat.memberRole.use(isGuestRole);
  const ofReply = chat.chatRows.use((rows) =>
    browserCardsByMessage(notes)(displayItems(chat, rows)).get(rowId),
  );
  // The page runs in the owner's browser: guests must not enter their passwords there.
  const shown = filter(ofReply ?? []).filter(({ status }) => !isGuest || status !== 'pending');
  return shown.map((note) => <SignIn key={note.request_id} note={note} />);
}

function SignIn({ note }: { note: BrowserLoginNote }) {
  const chat = useChat();
  const isPending = note.status === 'pending';
  return (
    <ScrolledIntoView needsAnswer={isPending}>
      {isPending && <AskedBy />}
      <BrowserSignInCard card={note} onAnswered={(...answer) => answerBrowserSignIn(chat, ...answer)} />
    </ScrolledIntoView>
  );
}
