/** @jest-environment jsdom */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { growingMarkdown } from '@/render/markdown/growingMarkdown';
import { messageParser } from '@/render/markdown/markdownParser';
import { PageText } from './PageText';

const NOTHING = () => {};
const CHIPS = () => [];

test('selected words stay selected when a reply gets its id', () => {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });
  const elements = growingMarkdown(messageParser)('Select these words\n\n![A boat](boat.png)');
  const root = createRoot(document.body);
  const show = (id: string) =>
    act(() =>
      root.render(
        <PageText
          elements={elements}
          chipsOf={CHIPS}
          rules={{ image: () => <b>{id}</b> }}
          onLinkPress={NOTHING}
        />,
      ),
    );
  show('live');
  const range = document.createRange();
  range.selectNodeContents(document.querySelector('p') ?? document.body);
  show('saved');
  expect(range.toString()).toBe('Select these words');
  expect(document.querySelector('b')?.textContent).toBe('saved');
});

test('no link loads another page in place of the app', () => {
  const elements = growingMarkdown(messageParser)('[Our **boat ![](boat.png)**](//evil.example) [Log in]()');
  const page = document.createElement('div');
  const root = createRoot(page);
  const rules = { image: () => <button type="button" /> };
  act(() =>
    root.render(<PageText elements={elements} chipsOf={CHIPS} rules={rules} onLinkPress={NOTHING} />),
  );
  // A picture opens in the viewer, so it isn't inside a link.
  expect(page.querySelector('a button')).toBeNull();
  const isLeft = (link: Element) =>
    link.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }));
  expect(Array.from(page.querySelectorAll('a'), isLeft)).toEqual([false, false]);
});
