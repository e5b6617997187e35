import { unsentText } from '../remote-picture/remoteText';
import { createScreenTyping } from './screenTyping';
import { settledText } from './settledText';

test.each([
  ['ok 你好 see', 'ok 你好 '],
  ["你好 it's me", '你好 '],
  ['hello', ''],
  ['7 ', '7 '],
  ["' a", "' "],
])('the keyboard may still change the last words of "%s"', (text, settled) =>
  expect(settledText(text)).toBe(settled),
);

test.each([
  ['ab', 'abc', 'c'],
  ['abc', 'ab', ''],
  ['a😀', 'a😃', '😃'],
])('after "%s", "%s" lacks "%s"', (sent, typed, missing) => expect(unsentText(sent, typed)).toBe(missing));

test('finished words go out after a pause, the last one when nobody changes it any more', () => {
  jest.useFakeTimers();
  const sent: string[] = [];
  const typing = createScreenTyping({
    push: (op) => sent.push(op.kind === 'type' ? op.text : op.kind === 'key' ? op.keys : op.kind),
    clearField() {},
  });
  const type = (text: string) => {
    typing.hold(text);
    typing.sendSoon();
  };
  type('你好 se');
  jest.advanceTimersByTime(349);
  type('你好 see');
  jest.advanceTimersByTime(350);
  expect([sent, typing.echo.get()]).toEqual([['你好 '], 'see']);
  jest.advanceTimersByTime(850);
  expect(sent).toEqual(['你好 ', 'see']);

  // With something in the field the change says it; without, only the key does.
  typing.backspace();
  typing.submit('你好 see');
  typing.backspace();
  expect(sent.slice(2)).toEqual(['Enter', 'Backspace']);
});
