import { useFocusEffect, useSegments } from 'expo-router';
import { useCallback, useEffect, useState } from 'react';
import { Freeze } from 'react-freeze';
import { SignedInPage } from '@/auth/SignedInPage';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { useSharedVoiceCall } from '@/voice/call/session/sharedCall';
import { AuthenticatedChatScreen, type ChatScreenProps } from './AuthenticatedChatScreen';

const COVERED_FOR_MS = 600;
const REMOTE_SCREENS: readonly (string | undefined)[] = ['computer-screen', 'browser'];

/** Under a remote screen nobody sees the chat: it goes on, but draws nothing. A call shows what its camera sees. */
function useCovered(): boolean {
  const [focused, setFocused] = useState(true);
  const [covered, setCovered] = useState(false);
  const [first] = useSegments() as readonly (string | undefined)[];
  const isInCall = useSharedVoiceCall(({ conversationId }) => conversationId !== '');
  const isOffScreen = !focused && !isInCall && REMOTE_SCREENS.includes(first);
  useFocusEffect(
    useCallback(() => {
      setFocused(true);
      return () => setFocused(false);
    }, []),
  );
  useEffect(() => {
    if (!isOffScreen) return setCovered(false);
    const timer = setTimeout(() => setCovered(true), COVERED_FOR_MS);
    return () => clearTimeout(timer);
  }, [isOffScreen]);
  return isOffScreen && covered;
}

/** One conversation, for whoever is signed in: another account gets a screen of its own. */
export function ChatScreen(props: ChatScreenProps) {
  const covered = useCovered();
  if (!useComposerDraftsReady()) return null;
  return (
    <SignedInPage>
      {(user) => (
        <Freeze freeze={covered}>
          <AuthenticatedChatScreen key={user.id} user={user} {...props} />
        </Freeze>
      )}
    </SignedInPage>
  );
}
