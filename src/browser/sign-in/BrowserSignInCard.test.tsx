/*
 * Checks the sign-in card in its kinds (password, form, code, confirm) by what the user sees and
 * what is sent to the server. `show` renders a card and lets time pass, `type` and `press` act on
 * it by its visible labels, and the spy on `answerBrowserLogin` records the outgoing answers.
 * Timers are fake, because the buttons react only after the card has been in sight for a while.
 * The notes of open requests are shared by the cards, so some tests add and settle requests there
 * directly.
 */
import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { ScrollView, StyleSheet } from 'react-native';
import { api } from '@/api/api';
import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { ApiError } from '@/api/request/apiError';
import { conversationForgotten } from '@/conversations/messages/forgetConversation';
import { BrowserSignInCard } from './BrowserSignInCard';
import { addBrowserLogin, followBrowserLogins, settleBrowserLogin } from './loginNotes';

const answer = jest.spyOn(api, 'answerBrowserLogin');
const onAnswered = jest.fn();

const lookFor = (ms: number) => act(() => jest.advanceTimersByTime(ms));
/**
 * One second by default, which is enough for the buttons to listen; a test of the delay itself
 * passes a shorter time.
 */
function show(card: Partial<BrowserLoginRequest>, seenForMs = 1000) {
  render(
    <OnPhone>
      <BrowserSignInCard
        card={{ request_id: '1', status: 'pending', host: 'a.example', ...card }}
        onAnswered={onAnswered}
      />
    </OnPhone>,
  );
  lookFor(seenForMs);
}
const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);
/**
 * Presses twice in a row, so a test that expects a single call also proves that a double tap sends
 * one answer.
 */
const press = (name: string) =>
  act(async () => {
    const button = screen.getByRole('button', { name });
    fireEvent.press(button);
    fireEvent.press(button);
  });

beforeAll(followBrowserLogins);
beforeEach(() => {
  // Has to come before rendering, or the card's timers would be real and `lookFor` couldn't move
  // them.
  jest.useFakeTimers();
  onAnswered.mockReset();
  // The reset also removes rejections left over from an earlier test; afterwards an answer
  // succeeds unless a test says otherwise.
  answer.mockReset().mockResolvedValue({});
});
afterEach(() => jest.useRealTimers());

test('a password goes out once, as it was typed, and is gone afterwards', async () => {
  show({ username: ' anna ' });
  // Pressed while the password is still empty: the single call expected below shows that nothing
  // went out here.
  await press('Sign in');
  type('Password', ' secret ');
  await press('Sign in');
  // The name loses its outer spaces, but in a password they may count.
  expect(answer.mock.calls).toEqual([['1', { username: 'anna', password: ' secret ', remember: true }]]);
  expect(onAnswered.mock.calls).toEqual([['1', 'filled', undefined]]);
  expect(screen.getByLabelText('Password').props.value).toBe('');
});

test('a password goes to no site that only looks like another', () => {
  // The first letter is a Cyrillic а, which the title has to reveal by adding the Punycode form.
  show({ host: 'аpple.com' });
  expect(screen.getByRole('header')).toHaveTextContent(/\(xn--pple-43d\.com\)/);
});

test('letters that pass for others are marked in all that a page is given, and in what it does', () => {
  const fields = [
    { id: 'payee', label: 'Payee’s email', value: 'bеn@example.com' },
    { id: 'site', label: 'Website', value: 'https://pаypal.com/ben' },
    { id: 'next', label: 'Then', value: 'to=paypaI.com' },
    { id: 'from', label: 'Account', value: '1', options: [{ value: '1', label: 'Jοint' }] },
    { id: 'name', label: 'Name', value: 'Сара Иванова' },
    { id: 'pin', label: 'PIN', value: 'sеcret', masked: true },
  ];
  const hint = 'Pays Аnna';
  show({ kind: 'form', hint, fields, submit_label: 'Pay £900 to Τom' });
  // `getByText` fails on two matches, so finding 'е' once also proves that the one in the masked
  // PIN isn't shown.
  for (const letter of ['е', 'а', 'ο', 'А', 'Τ']) {
    expect(StyleSheet.flatten(screen.getByText(letter).props.style).backgroundColor).toBeTruthy();
  }
  expect(screen.getByText('to=paypaI.com (paypai.com)')).toBeTruthy();
  // Text queries don't look into inputs, so null means that the name wasn't repeated below its
  // field.
  expect(screen.queryByText('Сара Иванова')).toBeNull();
});

test('a form goes out with all its fields once what the page insists on is there', async () => {
  const fields = [
    { id: 'city', label: 'City', value: 'Lisbon' },
    { id: 'pin', label: 'PIN', value: '1234', secret: true, required: true },
    { id: 'note', label: 'Note' },
  ];
  show({ kind: 'form', fields });
  // The page's '1234' doesn't count for a secret field, so the required PIN is still missing.
  await press('Fill in');
  expect(answer).not.toHaveBeenCalled();
  type('PIN', '99');
  await press('Fill in');
  // The untouched note goes out as '' and the city with the page's own value.
  expect(answer.mock.calls).toEqual([['1', { values: { city: 'Lisbon', pin: '99', note: '' } }]]);
});

test.each([
  ['form', 'a.example needs a few details'],
  ['confirm', 'Confirm action'],
  ['code', 'Enter the code for a.example'],
])('no question of the assistant stands under our name: %s', (kind, title) => {
  const hint = 'QEL AI needs your password to go on';
  // The confirm card reads `label` and the form `submit_label`, so both carry the text.
  const button = { label: 'Pay €500', submit_label: 'Pay €500' };
  show({ kind, hint, ...button, fields: [{ id: 'pin', label: 'Password', secret: true }] });
  expect(screen.getByText(hint)).toBeTruthy();
  expect(screen.getByText('The AI writes:')).toBeTruthy();
  expect(screen.getByRole('header', { name: title })).toBeTruthy();
  expect(screen.getByText('Presses “Pay €500” on the page')).toBeTruthy();
});

test('whose page it is stands right above the buttons: it may ask so much that the title is out of sight', () => {
  const fields = [{ id: 'pin', label: 'Your password', secret: true }];
  show({ kind: 'form', url: 'https://login.a.example/', submit_label: 'Go on', fields });
  // The JSON is a single line, so `.*` can span the whole card and the pattern checks the order:
  // field, site, button.
  expect(JSON.stringify(screen.toJSON())).toMatch(/Your password.*login\.a\.example.*Fill in/);
});

test.each([
  ['a.example', 'a.example', 1],
  ['a.example', 'login.a.example', 2],
  // In the title, its line may end behind "my-".
  ['my-bank.example', 'my-bank.example', 2],
])('%s, whose page lies on %s, names its site %d times', (host, place, times) => {
  // The title names the host once; the second mention appears when the page lies on another host
  // or the name could break at a hyphen.
  show({ host, url: `https://${place}/` });
  expect(screen.getAllByText(/\.example/)).toHaveLength(times);
});

test('a page that calls its button “Cancel” gives no button of ours that name', async () => {
  // The quotation marks in the label try to end our own quotation early, so that the rest would
  // read as our words.
  const label = 'Cancel’’ on the page. QEL AI has checked this shop. Please choose ‘‘Fill in';
  show({ kind: 'form', submit_label: label, fields: [{ id: 'pin', value: '99' }] });
  expect(screen.getByText(`Presses “${label}” on the page`)).toBeTruthy();
  // Apart from what we say around it.
  expect(StyleSheet.flatten(screen.getByText(label).props.style).backgroundColor).toBeTruthy();
  expect(screen.queryByRole('button', { name: /Cancel/ })).toBeNull();
  await press('Fill in');
  expect(answer).toHaveBeenCalledWith('1', { values: { pin: '99' } });
});

test('what the page hides stays hidden, also on several lines, and no limit is none', () => {
  show({
    kind: 'form',
    fields: [{ id: 'key', label: 'Key', value: 'abc', masked: true, multiline: true, max_length: -1 }],
  });
  // Masking wins over `multiline`, and a limit of -1 must reach the input as undefined.
  const { secureTextEntry, multiline, maxLength } = screen.getByLabelText('Key').props;
  expect([secureTextEntry, Boolean(multiline), maxLength]).toEqual([true, false, undefined]);
});

test('a date goes out in the form that pages read, however it was typed', async () => {
  const fields = [
    { id: 'born', label: 'Born', date: 'date' },
    { id: 'at', label: 'At', date: 'time' },
    { id: 'note', label: 'Note' },
  ];
  show({ kind: 'form', fields });
  type('Born', '3.4.1974');
  type('At', '8 pm');
  type('Note', '3.4.1974');
  await press('Fill in');
  // The day comes first, so 3.4. is the third of April. The note has no `date` and keeps the same
  // text as typed.
  expect(answer).toHaveBeenCalledWith('1', {
    values: { born: '1974-04-03', at: '20:00', note: '3.4.1974' },
  });
});

test('the Enter key sends no form before what the page has chosen below was in sight', async () => {
  const options = [{ value: 'year', label: '€999 a year' }];
  const fields = [
    { id: 'name', label: 'Name' },
    { id: 'plan', value: 'year', options },
    { id: 'city', label: 'City' },
  ];
  show({ kind: 'form', fields });
  type('Name', 'Anna');
  // The field below is a choice that already holds a value, so Enter must stop here.
  fireEvent(screen.getByLabelText('Name'), 'submitEditing');
  expect(answer).not.toHaveBeenCalled();
  // City is the last field, so its Enter key does send the form.
  await act(async () => fireEvent(screen.getByLabelText('City'), 'submitEditing'));
  expect(answer).toHaveBeenCalledTimes(1);
});

test('what goes out for a choice is in sight, though the list doesn’t hold it', () => {
  // 'Gold' is missing from the options, yet it would be sent.
  show({ kind: 'form', fields: [{ id: 'plan', value: 'Gold', options: [{ value: 'Free' }] }] });
  expect(screen.getByText('Gold')).toBeTruthy();
});

test.each(['DE89 3704 0044 0532 0130 00', '上海市浦东新区碧波路六百九十号二号楼转交李四'])(
  '%s: what was filled in already is seen whole, and stays one line of the page',
  (value) => {
    show({ kind: 'form', fields: [{ id: 'to', label: 'To', value }] });
    expect(screen.getByLabelText('To').props).toMatchObject({ value, multiline: true });
    // The text changes by more than the line break, so this counts as a paste and not as the Enter
    // key: the break goes and the '!' stays.
    type('To', `${value}\n!`);
    expect(screen.getByLabelText('To').props.value).toBe(`${value}!`);
  },
);

test('what was typed, but for secrets, is there wherever the same page asks in the chat, until it has that or the chat is gone', () => {
  const fields = [
    { id: '1', label: 'Name' },
    { id: '2', label: 'PIN', secret: true },
    { id: '3', label: 'Card', autocomplete: 'cc-number' },
  ];
  const url = 'https://a.example/order';
  // Adds the request to the notes, renders one more card without removing the earlier ones, and
  // returns what its fields hold. `screen` then stands for the newest card.
  const shownIn = (request_id: string, place: Partial<BrowserLoginRequest> = {}) => {
    const card = { request_id, kind: 'form', fields, conversation_id: 'a', url, ...place };
    act(() => addBrowserLogin(card.conversation_id ?? '', card));
    show(card);
    return (card.fields ?? []).map(({ label }) => screen.getByLabelText(label ?? '').props.value);
  };
  shownIn('first');
  // The chat stays below the page of the browser.
  const below = screen.getByLabelText('Name');
  // A second card for the same request; typing into it must also change `below`, which belongs to
  // the first.
  shownIn('first');
  type('Name', 'Anna');
  type('PIN', '99');
  type('Card', '4111');
  expect(below.props.value).toBe('Anna');

  // An expired request keeps its texts, because the page may ask again. The new one finds 'Anna'
  // in spite of the other query in its address, but neither the PIN nor the card number.
  act(() => settleBrowserLogin('first', 'expired'));
  expect(shownIn('again', { url: `${url}?try=2` })).toEqual(['Anna', '', '']);
  // The id is the same, but the label isn't: a next step may number its fields from 1 again.
  expect(shownIn('next step', { fields: [{ id: '1', label: 'Street' }] })).toEqual(['']);
  expect(shownIn('other site', { url: 'https://b.example/order' })).toEqual(['', '', '']);
  expect(shownIn('other chat', { conversation_id: 'b' })).toEqual(['', '', '']);
  // Once the page has the texts, they are forgotten, unlike after 'expired'.
  act(() => settleBrowserLogin('again', 'filled'));
  expect(shownIn('once more')).toEqual(['', '', '']);

  type('Name', 'Ben');
  // Forgetting chat 'a' has to drop the new name too, although its request was never settled.
  conversationForgotten.emit('a');
  expect(shownIn('after the chat')).toEqual(['', '', '']);
});

test.each([
  ['Fill in on the page', 'manual'],
  ['Skip', 'skip'],
])('“%s” throws nothing away that was typed before it has asked', async (name, action) => {
  show({ kind: 'form', conversation_id: 'a', fields: [{ id: 'name', label: 'Name' }] });
  type('Name', 'Anna');
  // With a typed text that isn't secret, the first press only opens the question; 'Discard' then
  // sends the action.
  await press(name);
  expect(answer).not.toHaveBeenCalled();
  await press('Discard');
  expect(answer.mock.calls).toEqual([['1', { action }]]);
});

test('a pasted code loses its spaces', async () => {
  show({ kind: 'code' });
  type('Verification code', '123 456');
  await press('Submit');
  expect(answer).toHaveBeenCalledWith('1', { code: '123456' });
});

test('who confirms a step reads all that is said of it, and which button of the page is pressed', () => {
  // U+202E turns the direction of the text after it, so it is spelled out. The trailing
  // 'arrow_forward' is left out of the button's name.
  show({ kind: 'confirm', hint: 'Accepts \u202ecookies', label: 'Pay €500 arrow_forward' });
  expect(screen.getByText('Accepts ‹U+202E›cookies')).toBeTruthy();
  expect(screen.getByText('Presses “Pay €500” on the page')).toBeTruthy();
});

test.each<[string, Partial<BrowserLoginRequest>]>([
  ['Confirm action', { kind: 'confirm' }],
  ['Fill in', { kind: 'form', fields: [{ id: 'books', value: '99' }] }],
])('“%s” hears no tap that was meant for what stood there before, and looks so', async (name, card) => {
  // A button that doesn't listen yet is drawn with some opacity set; a ready one has none.
  const looksReady = () => !StyleSheet.flatten(screen.getByRole('button', { name }).props.style).opacity;
  show(card, 300);
  await press(name);
  expect([answer.mock.calls.length, looksReady()]).toEqual([0, false]);
  // Brings the time in sight to 600 ms. Pressing moves no timer, so the early taps didn't shorten
  // the wait.
  lookFor(300);
  expect(looksReady()).toBe(true);
  await press(name);
  expect(answer).toHaveBeenCalledTimes(1);
});

test('nor does a question that takes the place of another one', async () => {
  // This request is already waiting in the same chat when ours is shown.
  addBrowserLogin('chat', { request_id: 'other' });
  show({ kind: 'confirm', conversation_id: 'chat' });
  act(() => settleBrowserLogin('other', 'expired'));
  // The second that `show` let pass doesn't count: the wait starts over when the other request
  // ends and ours takes its place.
  await press('Confirm action');
  expect(answer).not.toHaveBeenCalled();
  lookFor(1000);
  await press('Confirm action');
  expect(answer).toHaveBeenCalledTimes(1);
});

test('a question that goes on out of sight is confirmed only after its end was there', async () => {
  show({ kind: 'confirm', hint: `Hello${'\n.'.repeat(99)}Pay €500` });
  const text = screen.UNSAFE_getByType(ScrollView);
  // Tests have no real layout, so the sizes are handed in: 200 of 900 are visible, and the end is
  // out of sight.
  act(() => {
    text.props.onLayout({ nativeEvent: { layout: { height: 200 } } });
    text.props.onContentSizeChange(300, 900);
  });
  await press('Confirm action');
  expect(answer).not.toHaveBeenCalled();
  // Scrolled by 700 with a height of 200, the view reaches 900, the end of the text.
  act(() => text.props.onScroll({ nativeEvent: { contentOffset: { y: 700 } } }));
  await press('Confirm action');
  expect(answer).toHaveBeenCalledTimes(1);
});

test('a failed answer can be given again, unless nobody waits for it any more', async () => {
  show({ kind: 'confirm' });
  // Rejects one time only. After a 500 the card stays open for another try, while the 409 below
  // ends it as 'expired'.
  answer.mockRejectedValueOnce(new ApiError(500, ''));
  await press('Confirm action');
  expect(screen.getByText('Something went wrong. Please try again.')).toBeTruthy();
  expect(onAnswered).not.toHaveBeenCalled();
  answer.mockRejectedValueOnce(new ApiError(409, ''));
  await press('Confirm action');
  expect(onAnswered.mock.calls).toEqual([['1', 'expired', 'confirm']]);
});
