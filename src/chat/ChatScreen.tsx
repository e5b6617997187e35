/*
 * Shows the chat to a signed-in user once the composer's drafts are ready, and can freeze it. The
 * user's id is its key, so another account gets a newly mounted chat.
 */
import { Freeze } from 'react-freeze';
import { SignedInPage } from '@/auth/SignedInPage';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { AuthenticatedChatScreen, type ChatScreenProps } from './AuthenticatedChatScreen';
import { useFrozenBehindRemoteScreen } from './useFrozenBehindRemoteScreen';

export function ChatScreen(props: ChatScreenProps) {
  const isFrozen = useFrozenBehindRemoteScreen();
  if (!useComposerDraftsReady()) return null;
  return (
    <SignedInPage>
      {(user) => (
        <Freeze freeze={isFrozen}>
          <AuthenticatedChatScreen key={user.id} user={user} {...props} />
        </Freeze>
      )}
    </SignedInPage>
  );
}
