import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { api } from '@/api/api';
import { ToastProvider } from '@/ui/toast/ToastProvider';
import { MessageFeedback } from './MessageFeedback';
import { goodReplyRated } from './replyRatings';

/** Each entry ends one pending request, the oldest first. */
let answers: ((taken: boolean) => void)[] = [];
const send = jest.spyOn(api, 'setMessageFeedback').mockImplementation(
  () =>
    new Promise((resolve, reject) => {
      answers.push((taken) => (taken ? resolve(null) : reject(new Error('Refused'))));
    }),
);
const praised = jest.fn();
goodReplyRated.subscribe(praised);

beforeEach(() => {
  answers = [];
  send.mockClear();
  praised.mockClear();
});

const open = (messageId: string, initialRating?: 'up' | 'down') =>
  render(
    <ToastProvider>
      <MessageFeedback conversationId="c" messageId={messageId} initialRating={initialRating} />
    </ToastProvider>,
    { wrapper: OnPhone },
  );
const press = (thumb: 'Good' | 'Bad') => {
  fireEvent.press(screen.getByRole('button', { name: `${thumb} response` }));
};
const answer = (taken: boolean) => act(async () => answers.shift()?.(taken));
const lit = () =>
  (['Good', 'Bad'] as const).filter(
    (thumb) => screen.queryByRole('button', { name: `${thumb} response`, selected: true }) !== null,
  );
const sent = () => send.mock.calls.map(([, { rating }]) => rating);

test('a thumb lights at once, and again goes out', async () => {
  open('m1');
  press('Good');
  expect(lit()).toEqual(['Good']);
  await answer(true);
  expect(praised).toHaveBeenCalledTimes(1);
  press('Good');
  await answer(true);
  expect([lit(), sent()]).toEqual([[], ['up', null]]);
});

test('quick presses end on the last one that the server has taken', async () => {
  open('m2', 'down');
  press('Good');
  press('Bad');
  expect([lit(), sent()]).toEqual([['Bad'], ['up']]);
  await answer(true);
  expect(sent()).toEqual(['up', 'down']);
  await answer(false);
  expect(lit()).toEqual(['Good']);
  expect(screen.getByText('Could not send, try again')).toBeTruthy();
  expect(praised).not.toHaveBeenCalled();
});

test('what was chosen in this run holds against what is read again later', async () => {
  const first = open('m3', 'down');
  press('Bad');
  await answer(true);
  first.unmount();
  open('m3', 'down');
  expect(lit()).toEqual([]);
});

test('a rating of another device shows once the transcript has it, also one that is taken back there', async () => {
  const reply = (initialRating?: 'up' | 'down') => (
    <ToastProvider>
      <MessageFeedback conversationId="c" messageId="m4" initialRating={initialRating} />
    </ToastProvider>
  );
  render(reply(), { wrapper: OnPhone });
  press('Good');
  // The transcript brings the rating before the request is answered.
  screen.rerender(reply('up'));
  await answer(true);
  const shown = (['up', undefined, 'down'] as const).map((saved) => {
    screen.rerender(reply(saved));
    return lit();
  });
  expect(shown).toEqual([['Good'], [], ['Bad']]);
});
