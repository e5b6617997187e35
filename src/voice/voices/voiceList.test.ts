/*
 * Checks which voice the assistant uses for an answer of the server, and which sentence a failed
 * request turns into. The answers pass through `toVoiceList` first, so its defaults are checked
 * along with the choice.
 */
import { ApiError } from '@/api/request/apiError';
import { applyLanguage } from '@/i18n/translation';
import { voiceCallErrorText } from './voiceErrorText';
import { resolveVoice, toVoiceList } from './voiceList';

/**
 * 'done' is not one of the app's own statuses. `toClone` reads it as 'ready', so 'clone:mine' can
 * be used and 'clone:new' can't.
 */
const clones = [
  { id: 'clone:new', status: 'training' },
  { id: 'clone:mine', status: 'done' },
];
const voices = [{ id: 'first' }, { id: 'usual' }];

// The answer of a row is spread last, so `voices: []` replaces the shared voices. With 'gone' as
// both choice and default, neither is in the list and the first preset is used.
test.each([
  ['the chosen one', { selected: 'usual' }, 'usual'],
  ['a clone', { selected: 'clone:mine' }, 'clone:mine'],
  ['a clone in training', { selected: 'clone:new', default_voice: 'usual' }, 'usual'],
  ['none that exists', { selected: 'gone', default_voice: 'gone' }, 'first'],
  ['no voices', { selected: 'usual', voices: [] }, ''],
])('the assistant speaks with %s', (_, answer, expected) => {
  expect(resolveVoice(toVoiceList({ voices, clones, ...answer }))).toBe(expected);
});

const refusal = (status: number, code: string, message: string) =>
  new ApiError(status, message, { detail: { code, message } });

// The 413 has no code and finds its text by its status. 'constructor' has no text and its message
// looks technical, so the fallback is left.
test.each([
  ['en', refusal(400, 'too_short', '太短了 / Too short'), 'Too short'],
  ['zh-CN', refusal(400, 'too_short', '太短了 / Too short'), '太短了'],
  ['zh-TW', refusal(404, 'voice_not_found', '没有 / Gone'), '沒有找到這個聲音'],
  ['en', refusal(404, 'voice_not_found', 'voice_not_found'), 'Voice not found'],
  ['en', new ApiError(413, 'Request failed'), 'The file is too large. Choose audio under 30 MB'],
  ['en', refusal(400, 'constructor', 'status 400'), 'Try again'],
] as const)('%s: %s', (language, error, sentence) => {
  applyLanguage(language);
  expect(voiceCallErrorText(error, 'Try again')).toBe(sentence);
});
