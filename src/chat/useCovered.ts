import { useFocusEffect, useSegments } from 'expo-router';
import { useCallback, useEffect, useState } from 'react';
import { isModalOpen } from '@/ui/layout/openModals';
import { useSharedVoiceCall } from '@/voice/call/session/sharedCall';

const COVERED_FOR_MS = 600;
const REMOTE_SCREENS: readonly (string | undefined)[] = ['computer-screen', 'browser'];

/**
 * Whether a remote screen covers the chat, which then stops drawing. During a call it goes on: the camera's picture
 * is part of it.
 */
export function useCovered(): boolean {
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
    const timer = setInterval(() => {
      // Sheets lie above all pages: a frozen one could not be closed.
      if (isModalOpen()) return;
      setCovered(true);
      clearInterval(timer);
    }, COVERED_FOR_MS);
    return () => clearInterval(timer);
  }, [isOffScreen]);
  return isOffScreen && covered;
}
