import { SEEDED_CHATS } from '@service/chats/seeds/seedIds';
import { onPhone } from './onPhone';
import { tapped } from './tapped';

const on = onPhone();

test('the app is ended and opened again: who was signed in still is, and finds what was written', async () => {
  const { phone } = on;
  const chat = `/chat/${SEEDED_CHATS.steps}`;
  await phone.open(chat);
  await phone.sees('Weather station');
  await phone.type(/^Ask or build/, 'half a sentence');
  await phone.settled();
  phone.restart();
  await phone.sees('New conversation');
  await phone.open(chat);
  await phone.until(() => phone.written().includes('half a sentence'), 'the draft');
});

test('a link opens the app at its page', async () => {
  on.phone.restart('duriv:///legal');
  await on.phone.sees('Privacy Policy');
});

test('a tapped notification opens the app at its chat', async () => {
  on.phone.answer('ExpoNotificationsEmitter.getLastNotificationResponse', () => tapped(SEEDED_CHATS.samples));
  on.phone.restart();
  await on.phone.sees('One of everything');
});
