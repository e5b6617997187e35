import { hostToShow } from '@/render/links/hostToShow';
import { messageParser } from '@/render/markdown/markdownParser';
import { markdownTree } from '@/render/markdown/markdownTree';
import { displayText, prepareReplyText } from '@/render/markup/prepareReplyText';
import { messageToPlainText } from '@/render/plain-text/messageToPlainText';
import { plainWords } from '@/render/plain-text/plainWords';
import { typedText } from '@/render/selectable-text/typedText';
import { commandSummary } from '@/render/steps/labels/commandSummary';
import { thinkingSteps } from '@/render/steps/thinking/thinkingSteps';
import { templateMessageParts } from '@/routines/in-chat/chatTemplate';
import { textWithoutPictures } from '@/sharing/viewer/sharedChatText';

const LETTERS = 50_000;
/** CPU time in microseconds, since other tests may run at the same time. */
const MOST_WORK = 1_500_000;

const PIECES = [
  ...' \n\t.…,!/\\-_=*#`$|"\'([0a中\u0301',
  ...[
    'é.',
    'a.',
    '@a.',
    '=https://a.b/((c',
    '_a://',
    "\"''''\t\"",
    '![',
    '[](',
    '](',
    '[image id=',
    '<a ',
    '<table>',
    '<td><tr>',
    '<table><td>a',
    '| <br> ',
    '<center> a',
    '$x=5 米 ',
    '$_1$',
    '$^{a{b}',
    '<!--',
    '\n> ',
    '\n- ',
    '| ',
    '\\[',
  ],
];
const pictures = [{ id: 'p', name: 'p.png', mime_type: 'image/png' }];

test.each<[string, (text: string) => unknown]>([
  ['a reply', (text) => markdownTree(messageParser.parse(displayText(prepareReplyText(text)), {}))],
  ['a preview of it', messageToPlainText],
  ['a choice to agree to', plainWords],
  ['what a friend types', typedText],
  ['what the assistant thinks', thinkingSteps],
  ['a command', (command) => commandSummary({ command })],
  ['the words of a link', (text) => hostToShow(text, 'https://a.example')],
  ['a message of a shared chat', (text) => textWithoutPictures({ id: 'm', text, attachments: pictures })],
  ['a wish for a routine', templateMessageParts],
])('no text freezes the app: %s', (_, read) => {
  const slow = PIECES.flatMap((piece) => {
    const row = piece.repeat(LETTERS / piece.length);
    return [`x${row}x`, `${row}\n`].filter((text) => {
      const begun = process.cpuUsage();
      read(text);
      return process.cpuUsage(begun).user > MOST_WORK;
    });
  });
  expect(slow.map((text) => text.slice(0, 12))).toEqual([]);
});
