/*
 * Renders the sign-in card with each kind of request and checks what reaches the API and the
 * `onAnswered` callback. The API call is replaced by a spy that succeeds unless a test queues a
 * failure, while the forms, the hooks and the store of typed texts are the real ones. That store
 * outlives a single render, which the test of kept texts uses by showing several cards one after
 * another.
 */
import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { api } from '@/api/api';
import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { ApiError } from '@/api/request/apiError';
import { conversationForgotten } from '@/conversations/messages/forgetConversation';
import { BrowserSignInCard } from './BrowserSignInCard';
import { addBrowserLogin, followBrowserLogins, settleBrowserLogin } from './loginNotes';

const answer = jest.spyOn(api, 'answerBrowserLogin');
const onAnswered = jest.fn();

/**
 * Without a `kind`, the card falls back to the login form. The given properties come last, so a
 * test can replace any default, even the request id.
 */
const showCard = (card: Partial<BrowserLoginRequest>) =>
  render(
    <OnPhone>
      <BrowserSignInCard
        card={{ request_id: '1', status: 'pending', host: 'a.example', ...card }}
        onAnswered={onAnswered}
      />
    </OnPhone>,
  );
const typeText = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);
/**
 * Presses twice in a row, as an impatient user would, so each test that counts calls also proves
 * that an answer is sent only once. The async `act` lets the mocked promise settle before the test
 * goes on.
 */
const press = (name: string) =>
  act(async () => {
    const button = screen.getByRole('button', { name });
    fireEvent.press(button);
    fireEvent.press(button);
  });

beforeAll(followBrowserLogins);
beforeEach(() => {
  onAnswered.mockReset();
  // The reset also drops queued one-time failures, so none can leak into the next test.
  answer.mockReset().mockResolvedValue({});
});

test('a password is sent once, with its spaces, and then cleared', async () => {
  showCard({ username: ' anna ' });
  // The password is still empty, so this press must send nothing. The single call expected below
  // covers that.
  await press('Sign in');
  typeText('Password', ' secret ');
  await press('Sign in');
  expect(answer.mock.calls).toEqual([['1', { username: 'anna', password: ' secret ', remember: true }]]);
  // The last argument is the card's kind, which is undefined for a plain login.
  expect(onAnswered.mock.calls).toEqual([['1', 'filled', undefined]]);
  expect(screen.getByLabelText('Password').props.value).toBe('');
});

test('a form is sent with all its fields once the required ones are filled in', async () => {
  const fields = [
    { id: 'city', label: 'City', value: 'Lisbon' },
    { id: 'pin', label: 'PIN', value: '1234', secret: true, required: true },
    { id: 'note', label: 'Note' },
  ];
  // The PIN's preset value is ignored because the field is secret, so the required field is empty
  // and the first press does nothing.
  showCard({ kind: 'form', fields });
  await press('Fill in');
  expect(answer).not.toHaveBeenCalled();
  typeText('PIN', '99');
  await press('Fill in');
  expect(answer.mock.calls).toEqual([['1', { values: { city: 'Lisbon', pin: '99', note: '' } }]]);
});

test('a masked field stays masked, also if it has several lines; a limit of -1 means none', () => {
  showCard({
    kind: 'form',
    fields: [{ id: 'key', label: 'Key', value: 'abc', masked: true, multiline: true, max_length: -1 }],
  });
  // React Native can't hide the text of a multi-line input, so masking has to win over
  // `multiline`.
  const { secureTextEntry, multiline, maxLength } = screen.getByLabelText('Key').props;
  expect([secureTextEntry, Boolean(multiline), maxLength]).toEqual([true, false, undefined]);
});

test('a selected value is visible although it isn’t among the options', () => {
  showCard({ kind: 'form', fields: [{ id: 'plan', value: 'Gold', options: [{ value: 'Free' }] }] });
  expect(screen.getByText('Gold')).toBeTruthy();
});

test('typed texts except secrets are kept for the same page and chat, until they were sent or the chat was deleted', () => {
  const fields = [
    { id: '1', label: 'Name' },
    { id: '2', label: 'PIN', secret: true },
    { id: '3', label: 'Card', autocomplete: 'cc-number' },
  ];
  const url = 'https://a.example/order';
  // Registers a request, shows its card in a new render and returns the text of each field.
  // Earlier renders stay mounted, but `screen` looks only at the newest.
  const shownIn = (request_id: string, place: Partial<BrowserLoginRequest> = {}) => {
    const card = { request_id, kind: 'form', fields, conversation_id: 'a', url, ...place };
    act(() => addBrowserLogin(card.conversation_id ?? '', card));
    showCard(card);
    return (card.fields ?? []).map(({ label }) => screen.getByLabelText(label ?? '').props.value);
  };
  shownIn('first');
  // The same form in the chat, which stays mounted below the browser's page.
  const below = screen.getByLabelText('Name');
  shownIn('first');
  typeText('Name', 'Anna');
  typeText('PIN', '99');
  typeText('Card', '4111');
  // The text was typed into the second render, so the first one shows it only if both read the
  // same store.
  expect(below.props.value).toBe('Anna');

  act(() => settleBrowserLogin('first', 'expired'));
  // Expiry keeps the text, and a different query string still counts as the same page. The PIN and
  // the card number come back empty because they are secret.
  expect(shownIn('again', { url: `${url}?try=2` })).toEqual(['Anna', '', '']);
  // The id "1" is the same but the label isn't, so "Anna" must not turn up as a street.
  expect(shownIn('next step', { fields: [{ id: '1', label: 'Street' }] })).toEqual(['']);
  expect(shownIn('other site', { url: 'https://b.example/order' })).toEqual(['', '', '']);
  expect(shownIn('other chat', { conversation_id: 'b' })).toEqual(['', '', '']);
  act(() => settleBrowserLogin('again', 'filled'));
  // Request "again" shared its texts with "first", so sending it forgets them for later requests
  // on that page too.
  expect(shownIn('once more')).toEqual(['', '', '']);

  typeText('Name', 'Ben');
  conversationForgotten.emit('a');
  expect(shownIn('after the chat')).toEqual(['', '', '']);
});

test.each([
  ['Fill in on the page', 'manual'],
  ['Skip', 'skip'],
])('“%s” asks before it discards typed text', async (name, action) => {
  showCard({ kind: 'form', conversation_id: 'a', fields: [{ id: 'name', label: 'Name' }] });
  typeText('Name', 'Anna');
  // The first press only opens the question, so no answer may have been sent yet.
  await press(name);
  expect(answer).not.toHaveBeenCalled();
  await press('Discard');
  expect(answer.mock.calls).toEqual([['1', { action }]]);
});

test('a confirmation or form shows what the web page will do', () => {
  showCard({ kind: 'confirm', hint: 'Accepts \u202ecookies' });
  // U+202E reverses the direction of the text after it, so it is spelled out instead of being
  // applied.
  expect(screen.getByText('Accepts ‹U+202E›cookies')).toBeTruthy();
  showCard({ kind: 'confirm', label: 'Pay €500 arrow_forward' });
  expect(screen.getByText('Pay €500')).toBeTruthy();
  showCard({ kind: 'form', submit_label: 'Order card', url: 'https://login.a.example/' });
  expect(screen.getByRole('button', { name: 'Order card' })).toBeTruthy();
  // The page's own host is shown, not the card's `host`, which is "a.example" here.
  expect(screen.getByText('login.a.example')).toBeTruthy();
});

test('a pasted code loses its spaces', async () => {
  showCard({ kind: 'code' });
  typeText('Verification code', '123 456');
  await press('Submit');
  expect(answer).toHaveBeenCalledWith('1', { code: '123456' });
});

test('a failed answer can be repeated; if the request has expired, the card closes', async () => {
  showCard({ kind: 'confirm' });
  // The failure is queued once. If the second press of the pair got through, it would succeed and
  // `onAnswered` would be called.
  answer.mockRejectedValueOnce(new ApiError(500, ''));
  await press('Confirm action');
  expect(screen.getByText('Something went wrong. Please try again.')).toBeTruthy();
  expect(onAnswered).not.toHaveBeenCalled();
  // Status 409 is taken as an expired request: it is reported as 'expired' rather than shown as an
  // error to retry.
  answer.mockRejectedValueOnce(new ApiError(409, ''));
  await press('Confirm action');
  expect(onAnswered.mock.calls).toEqual([['1', 'expired', 'confirm']]);
});
