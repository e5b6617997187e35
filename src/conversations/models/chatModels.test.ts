/*
 * Checks how stored models and efforts resolve to offered ones, and how the time zone changes the
 * offer.
 */
import { setAppPhase } from '@test/platform/system/appState';
import { setDeviceLocale } from '@test/platform/system/locale';
import { chatEffort, chatModel, chatModels, sendModel, switchEffort } from './chatModels';

const AUTO = 'palvu:deepseek-v4.1-flash';

// Without an engine, the position decides: "gpt-5.6-terra" is at index 4, where `PREMIUM` has Sol.
// With "gpt:", the successor by name is Terra. A successor under the wrong engine falls back to
// `AUTO`.
test.each([
  ['gpt:gpt-5.6-terra', 'gpt:gpt-6.1-terra'],
  ['gpt-5.6-terra', 'gpt:gpt-6.2-sol'],
  ['gpt:gpt-5.6-sol', 'gpt:gpt-6.2-sol'],
  ['gpt-5.6-sol', 'gpt:gpt-6.2-astra'],
  ['gpt:claude-opus-5', AUTO],
  ['claude:claude-opus-5-5', 'claude:claude-opus-5-5'],
  ['palvu:anything', AUTO],
  ['', AUTO],
  ['x:y', AUTO],
  ['byok:k1:a:b', 'byok:k1:a:b'],
  ['byok::m', AUTO],
  ['byok:k1:', AUTO],
])('a chat stored with %j uses %s', (stored, used) => expect(sendModel(stored)).toBe(used));

test('the model of an own key is all that follows the key', () =>
  expect(chatModel('byok:k1:a:b')).toMatchObject({ keyId: 'k1', modelId: 'a:b' }));

const DEEPSEEK = 'deepseek:deepseek-v4.1-flash-1017';
const CLAUDE = 'claude:claude-opus-5-5';

// "medium" falls to "low" because DeepSeek offers nothing between. Null has level -1, below every
// offered effort, so the model's default applies.
test.each([
  ['medium', DEEPSEEK, 'low'],
  ['xhigh', DEEPSEEK, 'high'],
  ['ultra', DEEPSEEK, 'max'],
  [null, DEEPSEEK, 'max'],
  ['high', AUTO, 'max'],
  ['low', 'palvu:old', 'max'],
  ['low', 'byok:k:m', 'high'],
])('effort %s with %s is %s', (effort, model, used) => expect(chatEffort(effort, model)).toBe(used));

// "ultra" survives the change from DeepSeek: it counted as "max" there, but Claude offers "max",
// so the stored value is resolved anew.
test.each([
  ['low', CLAUDE, AUTO, 'max'],
  ['ultra', DEEPSEEK, CLAUDE, 'ultra'],
  ['max', CLAUDE, 'byok:k:m', 'high'],
])('%s goes from %s to %s as %s', (effort, from, to, used) =>
  expect(switchEffort(effort, from, to)).toBe(used),
);

test('a device in the mainland is offered fewer models', () => {
  const offeredIn = (timeZone: string) => {
    setDeviceLocale({ timeZone });
    // The time zone is read again when the user returns to the app.
    setAppPhase('background');
    setAppPhase('active');
    return chatModels().length;
  };
  // Eight are the two mainland models and six premium ones.
  expect([offeredIn('Europe/Oslo'), offeredIn('Asia/Urumqi')]).toEqual([8, 2]);
});
