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
const onGoodReply = jest.fn();
goodReplyRated.subscribe(onGoodReply);

beforeEach(() => {
  answers = [];
  send.mockClear();
  onGoodReply.mockClear();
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
const answer = (isSaved: boolean) => act(async () => answers.shift()?.(isSaved));
const shownRatings = () =>
  (['Good', 'Bad'] as const).filter(
    (thumb) => screen.queryByRole('button', { name: `${thumb} response`, selected: true }) !== null,
  );
const sentRatings = () => send.mock.calls.map(([, { rating }]) => rating);

test('a rating shows at once, and a second press removes it', async () => {
  open('m1');
  press('Good');
  expect(shownRatings()).toEqual(['Good']);
  await answer(true);
  expect(onGoodReply).toHaveBeenCalledTimes(1);
  press('Good');
  await answer(true);
  expect([shownRatings(), sentRatings()]).toEqual([[], ['up', null]]);
});

test('after quick presses, the last rating that the server has saved is shown', async () => {
  open('m2', 'down');
  press('Good');
  press('Bad');
  expect([shownRatings(), sentRatings()]).toEqual([['Bad'], ['up']]);
  await answer(true);
  expect(sentRatings()).toEqual(['up', 'down']);
  await answer(false);
  expect(shownRatings()).toEqual(['Good']);
  expect(screen.getByText('Could not send, try again')).toBeTruthy();
  expect(onGoodReply).not.toHaveBeenCalled();
});

test("the user's rating isn't replaced by an older transcript", async () => {
  const first = open('m3', 'down');
  press('Bad');
  await answer(true);
  first.unmount();
  open('m3', 'down');
  expect(shownRatings()).toEqual([]);
});

test('a rating from another device shows once the transcript has it', async () => {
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
    return shownRatings();
  });
  expect(shown).toEqual([['Good'], [], ['Bad']]);
});
