import { growingMarkdown } from '@/render/markdown/growingMarkdown';
import { messageParser } from '@/render/markdown/markdownParser';
import { markdownBlocks, markdownWriter } from './markdownBlocks';

test('only the last native text of a long growing reply changes', () => {
  const read = growingMarkdown(messageParser);
  const write = markdownWriter(() => []);
  const paragraphs = Array.from({ length: 400 }, (_, place) => `Paragraph ${place} of a long report.\n\n`);
  const before = markdownBlocks(read(paragraphs.slice(0, 390).join('')), write);
  const after = markdownBlocks(read(paragraphs.join('')), write);
  expect(before.length).toBeGreaterThan(1);
  expect(after.slice(0, before.length - 1)).toEqual(before.slice(0, -1));
  const texts = after.map((block) => ('markdown' in block ? block.markdown : ''));
  expect(texts.join('').match(/of a long report/g)).toHaveLength(paragraphs.length);
});
