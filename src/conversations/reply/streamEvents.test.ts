/*
 * Checks that stream events of uncertain shape are read into known ones, and what text and balance
 * failure they then report.
 */
import { eventState, eventText, isBalanceGate, readStreamEvent } from './streamEvents';

// A field of the wrong type costs only that field: `content: 5` goes, but the revision beside it
// stays.
test.each([
  ['no type means text', { content: 'a' }, { type: 'message', content: 'a' }],
  [
    'what is not what it should be is left out',
    { type: 'message', content: 5, revision: 2 },
    { type: 'message', revision: 2 },
  ],
  [
    'an unknown type keeps its revision',
    { type: 'brand_new', revision: 2 },
    { type: 'unknown', revision: 2 },
  ],
  ['no record', 'ping', undefined],
])('%s', (_, value, event) => {
  expect(readStreamEvent(value)).toEqual(event);
});

test('a snapshot stands in its event, or is the event', () => {
  const texts = [{ state: { partial_content: 'a' } }, { partial_content: 'a' }].map((fields) => {
    const event = readStreamEvent({ type: 'state', ...fields });
    return event?.type === 'state' && eventState(event).partial_content;
  });
  expect(texts).toEqual(['a', 'a']);
});

// For an error, `content` goes before `message`, hence 'Wait' and not 'no'. Other types never fall
// back to `message`, so the model status gives an empty text.
test.each([
  [{ type: 'error', error_code: 'SUBSCRIPTION_REQUIRED', message: 'Pay' }, true, 'Pay'],
  [{ type: 'error', code: 'MODEL_BUSY', content: 'Wait', message: 'no' }, false, 'Wait'],
  [{ type: 'model_status', message: 'no' }, false, ''],
])('what %j says', (value, gate, text) => {
  const event = readStreamEvent(value);
  expect([isBalanceGate(event), event && eventText(event)]).toEqual([gate, text]);
});
