import { useFocusEffect, useSegments } from 'expo-router';
import { useCallback, useEffect, useState } from 'react';
import { isModalOpen } from '@/ui/layout/openModals';
import { useSharedVoiceCall } from '@/voice/call/session/sharedCall';

const FREEZE_DELAY_MS = 600;
const REMOTE_SCREENS: readonly (string | undefined)[] = ['computer-screen', 'browser'];

/**
 * Whether to stop rendering the chat, because a remote screen covers it. During a call it continues, because
 * of the camera's picture.
 */
export function useFrozenBehindRemoteScreen(): boolean {
  const [focused, setFocused] = useState(true);
  const [covered, setCovered] = useState(false);
  const [rootSegment] = useSegments() as readonly (string | undefined)[];
  const isInCall = useSharedVoiceCall(({ conversationId }) => conversationId !== '');
  const isOffScreen = !focused && !isInCall && REMOTE_SCREENS.includes(rootSegment);
  useFocusEffect(
    useCallback(() => {
      setFocused(true);
      return () => setFocused(false);
    }, []),
  );
  useEffect(() => {
    if (!isOffScreen) return setCovered(false);
    const timer = setInterval(() => {
      // A sheet lies above all pages, and couldn't be closed if it was frozen.
      if (isModalOpen()) return;
      setCovered(true);
      clearInterval(timer);
    }, FREEZE_DELAY_MS);
    return () => clearInterval(timer);
  }, [isOffScreen]);
  return isOffScreen && covered;
}
