import { cardContext, citationClaim, citationDate } from './citationClaims';
import { quoteSegments } from './quoteMatching';

const ID = '0b5b6f9e-3d0a-4c58-9d43-1f1f3f3c7a01';
const cite = `<qelciteg>{"id":"${ID}"}</qelciteg>`;

test.each([
  ['the sentence before it', `First one. **Sales** grew by [12 %](x).${cite} Next.`, 'Sales grew by 12 %'],
  ['two sentences when the last says little', `Sales grew a lot. A bit.${cite}`, 'Sales grew a lot A bit'],
  ['a list item', `Intro:\n\n2. Sales grew, and how!${cite}`, 'Sales grew, and how'],
  ['a table cell', `| Year | Sales |\n|---|---|\n| 2024 | 1,250 units${cite} |`, '2024 1,250 units'],
  ['no half block', `<qelmap>{"q":"${'x'.repeat(1300)}"}</qelmap>It grew fast.${cite}`, 'It grew fast'],
  ['nothing for others', `Sales grew.<qelciteg>{"id":"x"}</qelciteg>`, ''],
])('a citation backs %s', (_, reply, claim) => {
  expect(citationClaim(reply, [ID])).toBe(claim);
});

test('the context of a card is the text before it', () => {
  expect(cardContext(`# Flights\n\n- To   **Rome**${cite}\n\n<qelapp>{"url":"x"}</qelapp>`)).toBe(
    'Flights\nTo Rome',
  );
});

test.each([
  ['2024-03-05', '2024-03-05'],
  [new Date(2024, 2, 5, 0, 30).toISOString(), '2024-03-05'],
  ['5 March 2024, late in the evening', '5 March 2024, late in th'],
  [null, ''],
])('the date %s', (value, shown) => {
  expect(citationDate(value)).toBe(shown);
});

const quoted = (source: string, claim: string) =>
  quoteSegments(source, claim)
    .map(({ text, hit }) => (hit ? `[${text}]` : text))
    .join('');

test.each([
  [
    'one sentence',
    'Rain fell. The harbour opened in spring. Bye.',
    'harbour opening in spring',
    'Rain fell. [The harbour opened in spring.] Bye.',
  ],
  ['two weak sentences', 'No. Harbour. Spring.', 'spring harbour', 'No. [Harbour. Spring.]'],
  [
    'the right number',
    'Costs were 250. Sales were 1,250 units.',
    'Sales of 1250 units',
    'Costs were 250. [Sales were 1,250 units.]',
  ],
  ['no wrong number', 'Sales were 250 units.', 'Sales of 1250 units', 'Sales were 250 units.'],
  ['Chinese', '天气很好。海港在春天开放。', '海港春天开放', '天气很好。[海港在春天开放。]'],
  [
    'a clause of a long sentence',
    `${'x, '.repeat(60)}the harbour opened in spring, ${'y, '.repeat(20)}z.`,
    'harbour opened in spring',
    null,
  ],
  ['nothing without words', 'It was so.', 'this was it', 'It was so.'],
  [
    'a shortened beginning',
    `${'Long words here '.repeat(4)}. Short one. The harbour opened.`,
    'harbour opened',
    '…Short one. [The harbour opened.]',
  ],
])('a source backs a claim with %s', (_, source, claim, shown) => {
  if (shown) expect(quoted(source, claim)).toBe(shown);
  else expect(quoted(source, claim)).toContain('[the harbour opened in spring,]');
});
