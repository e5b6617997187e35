/*
 * Checks that one card that throws while rendering is replaced by an error text, while the message
 * text beside it and the cards of other lists stay. The cards come from real tags through
 * `replyCards`; only the two card components are mocked.
 */
import { OnPhone } from '@test/OnPhone';
import { render, screen } from '@testing-library/react-native';
import { Text } from '@/ui/text/Text';
import { replyCards } from './markup/cardKinds';
import { ReplyCards } from './ReplyCards';

jest.mock('./cards/SkillCard', () => ({
  SkillCard: () => {
    throw new Error('a name that is a list');
  },
}));
jest.mock('./cards/BotCard', () => () => 'Scout the bot');

test('a card that can’t be drawn leaves the text and the other cards alone', () => {
  // React logs errors that a boundary catches, so the expected one is kept out of the test's
  // output.
  jest.spyOn(console, 'error').mockImplementation();
  const cards = replyCards(
    '<qelskill>{"id":"tides","name":"Tides"}</qelskill><qelbot id="scout"></qelbot>',
    'assistant',
  );
  render(
    <OnPhone>
      <Text>Two for you:</Text>
      <ReplyCards cards={cards} conversationId="" messageId="" plain={false} fg="" autoEmbed={false} />
    </OnPhone>,
  );
  expect(screen.getByText('Two for you:')).toBeTruthy();
  expect(screen.getByText('Something went wrong')).toBeTruthy();
  // The mocked bot card returns a bare string outside any `Text`, where `getByText` wouldn't find
  // it, so the whole tree is searched as JSON.
  expect(JSON.stringify(screen.toJSON())).toContain('Scout the bot');
});
