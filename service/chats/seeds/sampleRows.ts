/*
 * Fills one chat with a sample of each kind of row: pictures, files, sound, plans, costs, steps,
 * ratings and unusual endings. The writer's functions share a clock and the last question, so each
 * reply belongs to the question above it. All rows together take about 13 minutes, well within the
 * two hours since the chat began.
 */
import { randomUUID } from 'node:crypto';
import { seedSize } from '../../files/seedPath';
import type { ChatWriter } from './chatWriter';
import { stepId } from './chatWriter';

/**
 * Long enough to need scrolling or shortening: 400 lines, from "1: temperature,14.0" to "400:
 * temperature,14.9".
 */
const LONG_LISTING = Array.from(
  { length: 400 },
  (_, line) => `${line + 1}: temperature,14.${line % 10}`,
).join('\n');

export function writeSampleRows({ conversation, asks, replies }: ChatWriter) {
  // The path is encoded as a whole, slash included: `uploads/coast.jpg` becomes
  // `uploads%2Fcoast.jpg`. The conversation's id is part of the address, so it must be fixed
  // before the rows are written.
  const address = (path: string) =>
    `/api/sandbox/${conversation.id}/files/download?path=${encodeURIComponent(path)}`;

  asks([
    'Where was this taken?',
    { type: 'image', src: address('uploads/coast.jpg'), name: 'coast.jpg', sandboxPath: 'uploads/coast.jpg' },
  ]);
  replies('It looks like a **rocky coast** in the evening: long shadows, and the sun low over the water.');

  // Sizes are asked from the seeded files instead of being written out, so they cannot drift from
  // them.
  asks([
    'Please sum these up.',
    {
      type: 'attachment',
      name: 'report.pdf',
      href: address('uploads/report.pdf'),
      file_path: 'uploads/report.pdf',
      size: seedSize('report.pdf'),
    },
    {
      type: 'attachment',
      name: 'sales.csv',
      href: address('uploads/sales.csv'),
      file_path: 'uploads/sales.csv',
      size: seedSize('sales.csv'),
    },
  ]);
  // These fields are merged with the writer's, so the reply keeps its `turn_duration`, too.
  // Thinking, plan and cost all stand on a single reply.
  replies('1. The report asks for a second station.\n2. Sales rose in spring and stood still in summer.', {
    additional_kwargs: {
      thinking_summary: '**Reading the files**\n\nTwo documents, both short.',
      thinking_duration: 4,
      plan: [
        { text: 'Read both files', status: 'completed' },
        { text: 'Write a summary', status: 'completed' },
      ],
      turn_cost: {
        credits: 12,
        unit: 1,
        engine: 'palvu',
        breakdown: { model: { credits: 12, input_tokens: 1800, cached_tokens: 600, output_tokens: 240 } },
      },
    },
  });

  asks([
    { type: 'video', name: 'walk.mp4', sandboxPath: 'uploads/walk.mp4', src: address('uploads/walk.mp4') },
    {
      type: 'audio',
      name: 'voice.mp3',
      sandboxPath: 'uploads/voice.mp3',
      src: address('uploads/voice.mp3'),
      dur: 3,
      transcript: 'What do you hear?',
    },
  ]);
  replies('Waves, and somebody walking on gravel.', {
    ratings: [{ accountId: conversation.ownerId, rating: 'up' }],
    // As saved before amounts had a unit and a breakdown.
    additional_kwargs: {
      turn_cost: { credits: 2000, billable_tokens: 1500, tokens: 2400, output_tokens: 60 },
    },
  });

  asks([
    'And this one?',
    {
      type: 'image',
      src: address('uploads/expired.jpg'),
      name: 'expired.jpg',
      sandboxPath: 'uploads/expired.jpg',
    },
    {
      type: 'image',
      src: address('uploads/missing.jpg'),
      name: 'missing.jpg',
      sandboxPath: 'uploads/missing.jpg',
    },
  ]);
  // The opposite of the rating above, again given by the chat's owner.
  replies('I can no longer open these pictures.', {
    ratings: [{ accountId: conversation.ownerId, rating: 'down' }],
  });

  asks('Check the measurements of last week.');
  // Two steps in one reply, one with a very long output and one that failed.
  replies('Nothing unusual: 14 degrees on average.', {
    tool_results: [
      {
        id: stepId(),
        name: 'run_command',
        status: 'completed',
        text_offset: 0,
        input: { command: 'cat week.csv' },
        output: LONG_LISTING,
      },
      {
        id: stepId(),
        name: 'read_file',
        status: 'error',
        text_offset: 0,
        input: { path: 'month.csv' },
        output: 'No such file',
      },
    ],
  });

  // The length of this text, 24, is the offset at which the second message took effect. The reply
  // must begin with exactly these words, or the offset would point elsewhere.
  const opening = 'Lisbon has seven hills. ';
  asks('Tell me about Lisbon.');
  // The id is needed for the reply's `steers`. As the latest question this is also the turn's
  // root, in place of the one before it.
  const steered = asks('Shorter, please.', {
    metadata: { steer_receipt: { accepted: true, delivery: 'steered' } },
  });
  replies(`${opening}In short: take the tram, eat the tarts.`, {
    additional_kwargs: { steers: [{ client_message_id: steered.id, text_offset: opening.length }] },
  });

  // Question and reply are marked separately, as the writer passes nothing on from one to the
  // other.
  asks('What is the tallest tree?', { additional_kwargs: { imported_history: true } });
  replies('A coast redwood, about 116 metres.', { additional_kwargs: { imported_history: true } });

  // A message that nobody asked for: the empty root replaces the id of the last question, which
  // the writer would add otherwise.
  replies('Good morning. It stays dry until four.', {
    metadata: {
      scheduled_task: { task_id: randomUUID(), title: 'Weather at seven' },
      turn_root_client_message_id: '',
    },
  });

  // Three turns that did not end normally, each recorded differently: a failure in the text and in
  // a field, a stop by the user only in the text, and an interruption only in a field, with the
  // text breaking off.
  asks('Draw a map of the world in text.');
  replies('*[Reply failed]*', { additional_kwargs: { delivery_error: 'reply' } });
  asks('Count to a million.');
  replies('1, 2, 3, 4, 5\n\n*[User stopped]*');
  asks('Write a long story.');
  replies('Once upon a time there was a lighthouse', {
    additional_kwargs: { interrupted: 'server_restart' },
  });
}
