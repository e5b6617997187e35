/*
 * Tests the control calls for running replies against a server that records what it receives. Each
 * test queues its answers first and then looks at the results or at the recorded requests. The
 * calls are loaded in `beforeAll`, so they can be used only inside tests.
 */
import { recordingServer } from '@test/recordingServer';

type Calls = typeof import('./replyControl').replyControlCalls;

let calls: Calls;
const server = recordingServer();

beforeAll(async () => {
  calls = require('./replyControl').replyControlCalls;
});

test('simultaneous reads of a status share one request, and each gets its own result', async () => {
  // An offset of 5 keeps "Hello" of the held text, and the new part "!" makes it "Hello!".
  const held = { text: 'Hello, world', thinking: '', tools: [] };
  server.answer({ body: { is_streaming: true, partial_offset: 5, partial_content: '!' } });

  const [first, second] = await Promise.all([
    calls.streamingStatus('c', held),
    calls.streamingStatus('c', held),
  ]);
  expect(first).toEqual({ is_streaming: true, partial_content: 'Hello!' });
  expect(second).toEqual(first);
  // Each caller must get its own object, so that a change made by one doesn't show up in the
  // other.
  expect(second).not.toBe(first);
  expect(server.received).toHaveLength(1);

  // A finished read is no longer shared, so this one sends a second request.
  await calls.streamingStatus('c', held);
  expect(server.received).toHaveLength(2);
});

test('tells "no reply is running" from "the request failed"', async () => {
  server.answer({ body: undefined }, { status: 500 });
  expect(await calls.streamingStatus('c')).toEqual({});
  expect(await calls.streamingStatus('c')).toEqual({ is_streaming: false, unknown: true });
});

test('a message steered into a reply', async () => {
  const picture = {
    type: 'image',
    src: 'http://localhost:4811/app-api/sandbox/c/files/download?path=a&token=secret',
  } as const;
  const receipt = { accepted: true, delivery: 'steered', session_id: 's', created_at: 1_700_000_000_000 };
  server.answer({ body: receipt });
  expect(
    await calls.steerSession(
      'c',
      'hi',
      [picture],
      'm',
      '',
      null,
      { connectorIds: [''], language: 'en' },
      true,
    ),
  ).toEqual(receipt);
  await calls.steerSession('c', 'hi', [], 'm', '', null, { connectorIds: ['x'], language: 'en' });

  // Drops what the recorder puts before the JSON body.
  const [first, second] = server.received.map((call) => JSON.parse(call.replace(/^[^{]*/, '')));
  expect(first.message_content[0].src).toMatch(
    /^http:\/\/localhost:\d+\/api\/sandbox\/c\/files\/download\?path=a$/,
  );
  expect(first).toMatchObject({ conversation_id: 'c', continue_reply: true });
  // The empty connector id is filtered out, and the language is sent only along with another
  // extra, so both are missing.
  expect(first).not.toHaveProperty('mention_connectors');
  expect(first).not.toHaveProperty('language');
  expect(second).toMatchObject({ mention_connectors: ['x'], language: 'en' });
});
