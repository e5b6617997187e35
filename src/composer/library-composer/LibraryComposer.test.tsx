import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { LibraryComposer } from './LibraryComposer';
import { LibraryRecordingOverlay } from './LibraryRecordingOverlay';
import { emptyLibraryRecordingVisual } from './recordingVisual';

jest.mock('@/platform/storage/secureStorage', () =>
  jest.requireActual('@test/platform/storage/secureStorage'),
);
jest.mock('@/api/request/gates/aiDataGate', () => ({ agreesToAiData: async () => true }));
// Animations would continue after the test.
jest.mock('@/platform/screen/reducedMotion', () => ({ useReducedMotion: () => true }));
jest.mock('@/platform/sound/audioRecorder', () => ({ useFileRecorder: () => null }));
jest.mock('@/voice/capture/startVoiceCapture', () => ({
  startVoiceCapture: async () => ({ stop: async () => 'how are you?', cancel: async () => {} }),
}));

const CONTROLS = { placeholder: 'Write', sendLabel: 'Send', holdLabel: 'Hold', holdHint: 'Slide up' };
const sent = jest.fn();

function Screen({ tapToRecord = false }) {
  const [draft, setDraft] = useState(' Hello ');
  const [visual, setVisual] = useState(emptyLibraryRecordingVisual);
  return (
    <ToastProvider>
      <LibraryComposer
        composerId="room"
        controls={CONTROLS}
        tapToRecord={tapToRecord}
        draft={draft}
        onChange={setDraft}
        onSubmit={sent}
        onRecordingVisualChange={(next) => setVisual(next)}
      />
      <LibraryRecordingOverlay visual={visual} />
    </ToastProvider>
  );
}
const show = async (tapToRecord = false) => {
  render(<Screen tapToRecord={tapToRecord} />, { wrapper: OnPhone });
  await act(async () => {});
};
const settle = () => act(() => new Promise((resolve) => requestAnimationFrame(resolve)));
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

beforeEach(() => sent.mockClear());

test('with tap to record, spoken text is added to the draft or sent', async () => {
  await show(true);
  press('Record audio');
  await settle();
  press('Stop recording');
  await settle();
  expect(screen.getByLabelText('Write')).toHaveProp('value', 'Hello how are you?');
  press('Record audio');
  await settle();
  press('Send');
  await settle();
  expect(sent).toHaveBeenCalledWith('Hello how are you? how are you?');
});

test('spoken text arrives in the draft, also if the screen was left before it was transcribed', async () => {
  await show(true);
  press('Record audio');
  await settle();
  press('Stop recording');
  screen.unmount();
  await settle();
  await show(true);
  expect(screen.getByLabelText('Write')).toHaveProp('value', 'Hello how are you?');
});

test.each([
  ['where it was', 200, 700, 'Release to send · slide up to cancel', ['Hello how are you?']],
  ['over the cross', 90, 600, 'Release to cancel', []],
])('releasing the finger %s', async (_, pageX, pageY, hint, expected) => {
  await show();
  const pad = screen.getByLabelText('Hold。Slide up');
  const at = (x: number, y: number) => ({ nativeEvent: { pageX: x, pageY: y } });
  fireEvent(pad, 'responderGrant', at(200, 700));
  await settle();
  fireEvent(pad, 'responderMove', at(pageX, pageY));
  expect(screen.getByText(hint, { includeHiddenElements: true })).toBeTruthy();
  fireEvent(pad, 'responderRelease', at(pageX, pageY));
  await settle();
  expect(sent.mock.calls.flat()).toEqual(expected);
  expect(screen.queryByText(hint, { includeHiddenElements: true })).toBeNull();
});

test('releasing before the microphone has started sends nothing', async () => {
  await show();
  const pad = screen.getByLabelText('Hold。Slide up');
  const at = { nativeEvent: { pageX: 200, pageY: 700 } };
  fireEvent(pad, 'responderGrant', at);
  fireEvent(pad, 'responderRelease', at);
  await settle();
  expect(sent).not.toHaveBeenCalled();
});
