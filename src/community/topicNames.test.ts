/*
 * Checks which names pass as topics: subjects may contain dots, plus signs or a question mark,
 * while account notices, web addresses and phone numbers are refused.
 */
import { isTopicName } from './topicNames';

test.each([
  ['AI', true],
  ['QEL AI', true],
  ['Node.js', true],
  ['ASP.NET', true],
  ['C++ 20', true],
  ['上海国际马拉松训练营', true],
  ['What to cook in winter?', true],
  ['QEL AI: account locked', false],
  ['Log in at bank.com', false],
  ['Locked? Call 0900 123 456', false],
  ['Your account was used by somebody else', false],
])('%s is a topic: %p', (name, isTopic) => expect(isTopicName(name)).toBe(isTopic));
