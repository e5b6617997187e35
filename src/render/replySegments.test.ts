import { replySegments } from './replySegments';
import { withStepSlots } from './stepSlots';

const CHART = { v: 1, id: 'chart', ref: 1 } as const;
const shown = (text: string) =>
  replySegments(text, { platformCardIds: ['card'], charts: [CHART] }).map((segment) =>
    segment.kind === 'text' ? segment.finished + segment.unfinished : segment.kind,
  );

test.each<[string, string, string[]]>([
  [
    'steps in their order',
    withStepSlots('one two', [3, 1, 99]),
    ['one\n\n', 'step', '\n\n\n\n', 'step', '\n\n two\n\n', 'step', '\n\n'],
  ],
  [
    'a card and a chart',
    'a\ue120QELPLATFORM0\ue121b [图表 1]。c',
    ['a', 'platform', 'b 。', 'structured-chart', 'c'],
  ],
  ['no card that nobody named', 'a\ue120QELPLATFORM7\ue121b', ['ab']],
])('a reply is cut for %s', (_, text, segments) => {
  expect(shown(text)).toEqual(segments);
});
