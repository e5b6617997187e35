/** @jest-environment jsdom */
import { replySamples } from '@/render/gallery/replySamples';
import { growingMarkdown } from '@/render/markdown/growingMarkdown';
import { messageParser } from '@/render/markdown/markdownParser';
import { MarkdownPage } from './markdownPage';

const { tests: examples }: { tests: readonly { markdown: string }[] } = require('commonmark-spec');

const VIEWS = new Set(['image', 'fence']);
const chipsOf = (key: string) => [{ key, label: key }];

function drawn(page: MarkdownPage, root: Element, elements: ReturnType<ReturnType<typeof growingMarkdown>>) {
  page.draw(root, elements, chipsOf);
  return root.innerHTML;
}

test('updating the DOM of a growing text gives the same result as rendering it at once', () => {
  const texts = [...Object.values(replySamples), ...examples.map(({ markdown }) => markdown)];
  for (const text of texts) {
    const root = document.createElement('div');
    const page = new MarkdownPage(VIEWS);
    const read = growingMarkdown(messageParser);
    for (let end = 0; end < text.length + 7; end += 7) {
      const elements = read(text.slice(0, end));
      const fresh = drawn(new MarkdownPage(VIEWS), document.createElement('div'), elements);
      expect(drawn(page, root, elements)).toBe(fresh);
    }
  }
});

test('a list that grows makes room for its longest number', () => {
  const root = document.createElement('div');
  const page = new MarkdownPage(new Set());
  const read = growingMarkdown(messageParser);
  const rows = Array.from({ length: 100 }, (_, index) => `${index + 1}. One more line`);
  drawn(page, root, read(rows.slice(0, 99).join('\n')));
  expect(root.querySelector('ol')?.style.paddingInlineStart).toBeFalsy();
  drawn(page, root, read(rows.join('\n')));
  expect(root.querySelector('ol')?.style.paddingInlineStart).toBe('4.5ch');
  drawn(page, root, read([...rows, '1995. A year'].join('\n')));
  expect(root.querySelector('ol')?.style.paddingInlineStart).toBe('5.5ch');
});

test('a selection stays while the text grows', () => {
  const root = document.body;
  const page = new MarkdownPage(new Set());
  const read = growingMarkdown(messageParser);
  drawn(page, root, read('Select **these** words of a repl'));
  const range = document.createRange();
  range.setStart(root.querySelector('strong')?.firstChild ?? root, 0);
  range.setEnd(root.querySelector('p')?.lastChild ?? root, 6);
  drawn(page, root, read('Select **these** words of a reply that goes on'));
  expect(range.toString()).toBe('these words');
});
