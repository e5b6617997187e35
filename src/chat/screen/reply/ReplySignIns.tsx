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
import { KeptInView } from './KeptInView';

type Notes = readonly BrowserLoginNote[];
type SignInsProps = { rowId: string; choose: (notes: Notes) => Notes };

const isOf = ({ call_id }: BrowserLoginNote, { tools }: ToolRowGroup) =>
  tools.some(({ id }) => id === call_id);

export const ReplySignIns = ({ rowId, groups }: { rowId: string; groups: readonly ToolRowGroup[] }) => (
  <SignIns
    rowId={rowId}
    choose={(notes) =>
      notes.filter((note) => note.status === 'pending' || !groups.some((group) => isOf(note, group)))
    }
  />
);

export const StepSignIns = ({ rowId, group }: { rowId: string; group: ToolRowGroup }) => (
  <SignIns
    rowId={rowId}
    choose={(notes) =>
      distinctLoginNotes(notes.filter((note) => note.status !== 'pending' && isOf(note, group)))
    }
  />
);

function SignIns(props: SignInsProps) {
  const notes = useBrowserLogins(useChat().conversationId.use());
  return notes.length > 0 && <PlacedSignIns notes={notes} {...props} />;
}

function PlacedSignIns({ notes, rowId, choose }: SignInsProps & { notes: Notes }) {
  const chat = useChat();
  const ofGuest = chat.memberRole.use(isGuestRole);
  const placed = chat.chatRows.use((rows) =>
    browserCardsByMessage(notes)(displayItems(chat, rows)).get(rowId),
  );
  // The page runs in the owner's browser: guests must not enter their passwords there.
  const shown = choose(placed ?? []).filter(({ status }) => !ofGuest || status !== 'pending');
  return shown.map((note) => <SignIn key={note.request_id} note={note} />);
}

function SignIn({ note }: { note: BrowserLoginNote }) {
  const chat = useChat();
  const isPending = note.status === 'pending';
  return (
    <KeptInView asks={isPending}>
      {isPending && <AskedBy />}
      <BrowserSignInCard card={note} onAnswered={(...answer) => answerBrowserSignIn(chat, ...answer)} />
    </KeptInView>
  );
}
