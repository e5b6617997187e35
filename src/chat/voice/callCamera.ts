/*
 * Switches the camera and the screen share of a call, so that turning one on turns the other off.
 * The camera's state lives in the chat's stores, that of the screen in the shared call.
 */
import type { OpenChat } from '@/chat/openChat';
import { copyNow } from '@/i18n/useCopy';
import { sharedVoiceCall } from '@/voice/call/session/sharedCall';
import { startScreen, stopScreen } from '@/voice/call/session/voiceCall';
import { VOICE_COPY } from '@/voice/call/voiceCopy';
import { explainBlockedAccess } from '@/voice/microphonePermission';

export function toggleVoiceCam({ callCameraOn }: OpenChat) {
  // Only turning the camera on stops the screen; turning it off leaves the screen alone.
  if (!callCameraOn.get()) stopScreen();
  callCameraOn.set(!callCameraOn.get());
}

export function toggleVoiceScreen({ callCameraOn }: OpenChat) {
  if (sharedVoiceCall().screen === 'on') return stopScreen();
  callCameraOn.set(false);
  void startScreen();
}

/** `isFinal` means that Android won't ask for the permission again. */
export function voiceCamDenied({ callCameraOn }: OpenChat, isFinal: boolean) {
  callCameraOn.set(false);
  if (isFinal) void explainBlockedAccess(copyNow(VOICE_COPY).camDenied);
}

export const flipVoiceCam = ({ callCameraFacing }: OpenChat) =>
  callCameraFacing.set(callCameraFacing.get() === 'front' ? 'back' : 'front');
