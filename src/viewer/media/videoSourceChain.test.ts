import { advance, type ChainEvent, type ChainStep, newChain } from './videoSourceChain';
import type { VideoCandidate } from './videoSources';

const file: VideoCandidate = { uri: 'file', watch: true };
const stream: VideoCandidate = { uri: 'stream' };
const copy: VideoCandidate = { uri: 'copy', cached: { remote: 'file', name: 'a.mp4' } };

const stepText = (step: ChainStep) => {
  if (step.do === 'load') return `load ${step.source.uri}`;
  return step.do === 'seek' ? `seek ${step.to}` : step.do;
};

function play(candidates: VideoCandidate[], ...events: ChainEvent[]) {
  let chain = newChain(candidates);
  return [{ type: 'start' } satisfies ChainEvent, ...events].map((event) => {
    const move = advance(chain, event);
    chain = move.chain;
    return move.steps.map(stepText).join(', ');
  });
}

const loaded = (generation: number, status: 'loading' | 'ready' = 'loading'): ChainEvent => ({
  type: 'loaded',
  generation,
  status,
});
const status = (now: 'loading' | 'ready' | 'failed', position = 0): ChainEvent => ({
  type: 'status',
  status: now,
  position,
});
const late = (generation: number, position = 0): ChainEvent => ({ type: 'late', generation, position });
const failed = (generation: number, position = 0): ChainEvent => ({ type: 'failed', generation, position });

test('a source that takes long gives way, and is tried again after all others', () => {
  expect(play([file, stream], loaded(1), late(1), loaded(2), failed(2), failed(3))).toEqual([
    'pause, start timer, load file',
    'play',
    'pause, load stream',
    'play',
    'pause, load file',
    'pause, give up',
  ]);
});

test('the next source goes on where the last one stopped, also over one that never played', () => {
  const story = play(
    [copy, file, stream],
    loaded(1, 'ready'),
    status('failed', 37),
    failed(2),
    loaded(3),
    status('ready'),
    status('ready', 60),
  );
  expect(story).toEqual([
    'pause, load copy',
    'play',
    'pause, drop copy, start timer, load file',
    'stop timer, pause, load stream',
    'play',
    'seek 37',
    '',
  ]);
});

test('a watched source may wait for more of itself, but not for long', () => {
  const story = play(
    [file, stream],
    loaded(1, 'ready'),
    status('loading', 12),
    status('ready', 12),
    status('loading', 20),
    late(1, 20),
    loaded(2, 'ready'),
  );
  expect(story.slice(1)).toEqual([
    'stop timer, play',
    'start timer',
    'stop timer',
    'start timer',
    'pause, load stream',
    'seek 20, play',
  ]);
});

test('one failure moves on once, and late news of an older source change nothing', () => {
  const story = play([file, stream], failed(1), status('failed'), failed(1), late(1), loaded(1), failed(2));
  expect(story).toEqual([
    'pause, start timer, load file',
    'stop timer, pause, load stream',
    '',
    '',
    '',
    '',
    'pause, give up',
  ]);
});

test('a file that was fetched as a whole is no longer watched, and is dropped when it is broken', () => {
  const fetched: ChainEvent = { type: 'fetched', generation: 1, uri: 'here', cached: copy.cached };
  expect(play([file], fetched, loaded(1), status('failed')).slice(1)).toEqual([
    'stop timer',
    'play',
    'pause, drop copy, give up',
  ]);
});
