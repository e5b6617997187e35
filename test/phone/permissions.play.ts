import { onPhone } from './onPhone';
import { startPhone } from './startPhone';

const on = onPhone();

const REFUSED = { granted: false, status: 'denied', canAskAgain: false, expires: 'never' };

/** The permission that is refused, the buttons pressed then, and the app's answer. */
test.each<[string, readonly string[], readonly string[], RegExp]>([
  [
    'the microphone, for dictation',
    ['ExpoAudio.RecordingPermissions'],
    ['Voice input'],
    /^Microphone permission/,
  ],
  [
    'the microphone, for a call',
    ['ExpoAudio.RecordingPermissions'],
    ['Voice', 'Start'],
    /^Microphone access is off/,
  ],
  [
    'the camera',
    ['ExponentImagePicker.CameraPermissions', 'ExpoCamera.CameraPermissions'],
    ['Add attachment', 'Camera'],
    /^Camera permission needed$/,
  ],
])('%s', async (_, permissions, presses, answer) => {
  const { phone } = on;
  for (const permission of permissions)
    for (const asks of ['.get', '.request'])
      phone.answer(`${permission.replace('.', asks)}Async`, () => REFUSED);
  for (const name of presses) await phone.press(name);
  await phone.sees(answer);
  await phone.press('Cancel');
  await phone.settled();
  // Back closes what is still open and ends at the chat.
  while (phone.hasSheet()) {
    phone.goBack();
    await phone.settled();
  }
  expect(phone.controls()).toContain('Voice input');
});

test('who has answered a question of the system is heard at once', async () => {
  const { phone } = on;
  const question = 'ExpoAudio.requestRecordingPermissionsAsync';
  phone.answer('ExpoAudio.getRecordingPermissionsAsync', () => REFUSED);
  phone.answer(question, async () => {
    phone.native().appState('background');
    phone.native().appState('active');
    return REFUSED;
  });
  const asked = phone.native().callsOf(question);
  await phone.press('Voice input');
  await phone.until(() => phone.native().callsOf(question) > asked, question);
  await phone.press('Cancel');
  await phone.until(() => !phone.hasSheet(), 'the chat');
});

test('a system that never answers about notifications lets people sign in', async () => {
  const troubleOf = (name: string) => (/^(Expo)?(Notification|Badge)/.test(name) ? 'never' : null);
  const phone = startPhone(on.service.origins(), { troubleOf });
  await phone.signIn();
  expect(phone.controls()).toContain('Voice input');
  phone.turnOff();
});
