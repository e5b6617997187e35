/*
 * Connects the controls of a voice call to the chat. Where the call runs decides first: elsewhere
 * there is only a way to that chat, here there is a camera preview or the full view.
 * `callViewFull` switches between the minimized and the full form, and both take their camera and
 * screen switches from one hook. State comes partly from the chat and partly from the shared call.
 */
import { stop } from '@/chat/replies/stopReply';
import { useChat } from '@/chat/state/ChatContext';
import { useIsLive } from '@/chat/state/run';
import { flipVoiceCam, toggleVoiceCam, toggleVoiceScreen, voiceCamDenied } from '@/chat/voice/callCamera';
import { useCallOffers } from '@/chat/voice/callOffers';
import { useCallPlace } from '@/chat/voice/callPlace';
import { openVoiceCallChat, sendIntoCall } from '@/chat/voice/startCall';
import { keyboard } from '@/platform/screen/keyboard';
import { VoiceCallFull } from '@/voice/call/full-screen/VoiceCallFull';
import { useSharedVoiceCall } from '@/voice/call/session/sharedCall';
import { VoiceCallCamera } from '@/voice/call/VoiceCallCamera';
import { VoiceCallElsewhere } from '@/voice/call/VoiceCallElsewhere';
import { VoiceCallToolbar } from '@/voice/call/VoiceCallToolbar';
import { CallAsk, CallSignInRequest } from './CallAsk';
import { StopButton } from './StopButton';

/** Leads to the chat in which a call is running. */
export function CallElsewhere() {
  const chat = useChat();
  return useCallPlace(chat) === 'elsewhere' && <VoiceCallElsewhere onOpen={() => openVoiceCallChat(chat)} />;
}

function useCallSwitches() {
  const chat = useChat();
  const offers = useCallOffers();
  // Every state except these two counts as connected, so a state added to the call later would
  // count too.
  const isConnected = useSharedVoiceCall(({ state }) => state !== 'idle' && state !== 'connecting');
  const cameraOn = chat.callCameraOn.use();
  const screenOn = useSharedVoiceCall(({ screen }) => screen === 'on');
  // A switch that isn't offered is undefined, which differs from one that is off. Whether the
  // camera is on is kept in the chat, whether the screen is shared in the call.
  return {
    isConnected,
    camera: offers.camera ? { on: cameraOn, onToggle: () => toggleVoiceCam(chat) } : undefined,
    screen: offers.screen ? { on: screenOn, onToggle: () => toggleVoiceScreen(chat) } : undefined,
  };
}

/** Replaces the composer's buttons while a call is minimized. */
export function CallToolbar() {
  const chat = useChat();
  // Text of nothing but whitespace doesn't count as something to send.
  const canSend = chat.draft.use(({ text }) => text.trim() !== '');
  const isLive = useIsLive(chat);
  const { isConnected, camera, screen } = useCallSwitches();
  // The keyboard is put away before the full view takes over from the composer.
  const expand = () => {
    keyboard.dismiss();
    chat.callViewFull.set(true);
  };
  // Before the call is connected the switches are left out here, while the full view gets them as
  // not enabled.
  return (
    <VoiceCallToolbar
      canSend={canSend}
      onSend={() => sendIntoCall(chat)}
      camera={isConnected ? camera : undefined}
      screen={isConnected ? screen : undefined}
      onExpand={expand}
      stopButton={isLive && <StopButton isSecondary />}
    />
  );
}

type CameraProps = { fullScreen?: boolean };

function Camera({ fullScreen }: CameraProps) {
  const chat = useChat();
  const facing = chat.callCameraFacing.use();
  return (
    <VoiceCallCamera
      fullScreen={fullScreen}
      facing={facing}
      onFlip={() => flipVoiceCam(chat)}
      onDenied={(isFinal) => voiceCamDenied(chat, isFinal)}
    />
  );
}

export function CallPreview() {
  const chat = useChat();
  const isHere = useCallPlace(chat) === 'here';
  const isFull = chat.callViewFull.use();
  const isOn = chat.callCameraOn.use();
  // Under another page, nobody would see that the camera is still on.
  const isInFront = chat.screenFocused.use();
  // The full view has a camera picture of its own, so the preview gives way to it.
  return isHere && isOn && !isFull && isInFront && <Camera />;
}

export function FullCall() {
  const chat = useChat();
  const isHere = useCallPlace(chat) === 'here';
  const isFull = chat.callViewFull.use();
  const isInFront = chat.screenFocused.use();
  const isLive = useIsLive(chat);
  // Once a stop is under way, the full view gets no stop handler, so the same reply can't be
  // stopped twice from there.
  const isStopping = chat.stopping.use();
  const { isConnected, camera, screen } = useCallSwitches();
  // This governs only what is visible. The two requests below stay mounted for as long as the call
  // is here, because they remember which questions were waiting or dismissed. Mounting them only
  // while the full view shows would lose that each time it is minimized.
  const isShown = isHere && isFull && isInFront;
  return (
    <>
      <VoiceCallFull
        visible={isShown}
        camera={camera && { ...camera, enabled: isConnected }}
        screen={screen && { ...screen, enabled: isConnected }}
        cameraView={camera?.on && isConnected ? <Camera fullScreen /> : undefined}
        onFlip={() => flipVoiceCam(chat)}
        onMinimize={() => chat.callViewFull.set(false)}
        onStop={isLive && !isStopping ? () => void stop(chat) : undefined}
      />
      {isHere && <CallAsk isCallFull={isShown} />}
      {isHere && <CallSignInRequest isCallFull={isShown} />}
    </>
  );
}
