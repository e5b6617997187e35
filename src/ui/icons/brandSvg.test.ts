import { brandSvg } from './brandSvg';
import { svgPathVerdict } from './svgPathVerdict';

test.each([
  ['', 'ok'],
  ['M10,20 30,40', 'ok'],
  ['M1e5 2', 'ok'],
  ['M.5.5', 'ok'],
  ['m1-2z m3 4', 'ok'],
  ['M0 0 A5 5 0 10 10 10', 'ok'],
  ['L1 2', 'reject'],
  ['M1e 2', 'reject'],
  ['M1 2 x', 'reject'],
  ['M10 20 Z 5', 'reject'],
  ['M0 0 A5 5 0 2 10', 'reject'],
  ['M10', 'crash'],
  ['M1 -', 'crash'],
  ['M10 20 L', 'crash'],
  ['M0 0 A5 5 0 1', 'crash'],
])('path data "%s": %s', (data, verdict) => {
  expect(svgPathVerdict(data)).toBe(verdict);
});

const PATH = '<path d="M1 2h3"/>';
const document = (body: string, viewBox = '0 0 24 24') =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${viewBox}">${body}</svg>`;

test.each([
  ['a path', { body: ` ${PATH} ` }, document(PATH)],
  ['its view box', { body: PATH, vb: '0, 0 32 32' }, document(PATH, '0, 0 32 32')],
  ['no broken view box', { body: PATH, vb: '0 0 "><script' }, document(PATH)],
  ['single quotes', { body: "<path d='M1'/>" }, null],
  ['no script', { body: `${PATH}<script>alert(1)</script>` }, null],
  ['nothing that closes the picture', { body: `${PATH}</svg>` }, null],
  ['nothing that only begins like a shape', { body: `${PATH}<image href="x"/><pathology/>` }, null],
  ['no attribute without quotes', { body: `${PATH}<path d=M10/>` }, null],
  [
    'nothing that asks for addresses',
    { body: '<g xlink:href="https://a.example"><path d="M1 2h3"/></g>' },
    null,
  ],
  ['nothing that runs', { body: '<path onload="alert(1)" d="M1 2h3"/>' }, null],
  ['no entities of its own', { body: `<!ENTITY a "b">${PATH}` }, null],
  ['no text between the shapes', { body: `${PATH}logo` }, null],
  ['no hidden characters', { body: '<path fill="\\u0022" d="M1 2h3"/>' }, null],
  [
    'its comments and groups',
    { body: `<!-- x --><g fill='#fff'>${PATH}</g>` },
    document(`<!-- x --><g fill='#fff'>${PATH}</g>`),
  ],
  ['no logo without a path', { body: '<circle r="4"/>' }, null],
  ['no endless markup', { body: PATH + ' '.repeat(20_000) + PATH }, null],
])('the logo of a server is drawn or refused: %s', (_, logo, svg) => {
  expect(brandSvg(logo)).toBe(svg);
  expect(brandSvg(logo)).toBe(svg);
});

test('the same logo with another view box is another picture', () => {
  expect(brandSvg({ body: PATH, vb: '0 0 1 1' })).toBe(document(PATH, '0 0 1 1'));
  expect(brandSvg({ body: PATH, vb: '0 0 2 2' })).toBe(document(PATH, '0 0 2 2'));
});
