/*
 * Asks a test service for previews over HTTP and checks the answers. Most tests upload a file to
 * the sandbox of a seeded chat, then download it with an `as` query that chooses the kind of
 * preview. One token, fetched before the first test, goes into a header for uploads and into the
 * address for downloads. The last tests upload files that take far too long to read, and check
 * that the service still answers others meanwhile.
 */
import { Workbook } from 'exceljs';
import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate';
import sharp from 'sharp';
import { newParser } from '@/render/markdown/markdownParser';
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import { SAMPLES } from '../samples/samples';
import { serviceForTests } from '../testing/serviceForTests';

const { url, signIn } = serviceForTests();
const files = `/sandbox/${SEEDED_CHATS.long}/files`;
let token = '';
beforeAll(async () => {
  token = await signIn();
});

/**
 * Text is sent as UTF-8 and bytes as they are. Later requests need the path that the service
 * answers with, not the name given here.
 */
async function upload(name: string, content: Uint8Array | string): Promise<string> {
  const form = new FormData();
  form.append('files', new Blob([new Uint8Array(Buffer.from(content))]), name);
  const headers = { Authorization: `Bearer ${token}` };
  const answer = await fetch(url(`${files}/upload`), { method: 'POST', headers, body: form });
  return (await answer.json()).files[0].path;
}

/**
 * A name that isn't among the samples uploads an empty file, so a misspelt one only shows up in
 * the expectations of the test.
 */
const uploadSample = async (name: string) => upload(name, (await SAMPLES.get(name)?.())?.content ?? '');

const ask = (path: string, query: string) =>
  fetch(url(`${files}/download?path=${encodeURIComponent(path)}&token=${token}&${query}`));

// Only the listed fields are compared. The long number in `station.json` is beyond what a
// JavaScript number holds exactly: parsed and written again, it would end in 7000 instead of 7890.
// In the query of an entry, `+` stands for a space, so `day+1.txt` asks for `day 1.txt`.
test.each([
  ['handbook.pdf', 'as=slides', { count: 12, truncated: false, deck: false, version: 3 }],
  ['handbook.pdf', 'as=text', { text: expect.stringContaining('Who keeps the harbour'), truncated: false }],
  ['station.json', 'as=text', { text: expect.stringContaining('12345678901234567890') }],
  ['upright.mp4', 'as=meta', { width: 270, height: 480 }],
  [
    'logbooks.zip',
    'as=archive',
    { entries: expect.arrayContaining([expect.objectContaining({ path: 'keys.txt', encrypted: true })]) },
  ],
  ['logbooks.zip', 'as=text&entry=2026%2FJanuary%2Fday+1.txt', { text: 'Day 1\n\nNobody came.\n' }],
  ['logbooks.zip', 'as=slides&entry=documents%2Fhandbook.pdf', { count: 12 }],
])('%s?%s', async (name, query, expected) => {
  expect(await (await ask(await uploadSample(name), query)).json()).toMatchObject(expected);
});

// Pictures with transparency come as PNG, others as JPEG. An entry that leads out of the archive
// and one that is encrypted are both answered with 404, as if they weren't there.
test.each([
  ['handbook.pdf', 'as=slide&page=1&w=480', 200, 'image/png'],
  ['scan.tiff', 'as=image-v1', 200, 'image/jpeg'],
  ['boat.svg', 'as=image-v2', 200, 'image/png'],
  ['boat.svg', 'as=meta', 404, 'application/json'],
  ['logo.ai', 'as=slides', 422, 'application/json'],
  ['broken.zip', 'as=archive', 422, 'application/json'],
  ['logbooks.zip', 'as=entry&entry=..%2F..%2Fstate.json', 404, 'application/json'],
  ['logbooks.zip', 'as=entry&entry=keys.txt', 404, 'application/json'],
])('%s?%s answers %i', async (name, query, status, type) => {
  const answer = await ask(await uploadSample(name), query);
  expect([answer.status, answer.headers.get('Content-Type')]).toEqual([status, type]);
});

// Without a size, the drawing measures 10 by 20 pixels and its size grows with the density. In
// millimetres it grows with the square of the density, so both ways of finding the density are
// covered.
test.each(['', 'width="10mm" height="20mm"'])(
  'a small drawing is as sharp as a large one: %s',
  async (size) => {
    const icon = `<svg xmlns="http://www.w3.org/2000/svg" ${size} viewBox="0 0 10 20"><circle cx="5" cy="5" r="4"/></svg>`;
    const answer = await ask(await upload('icon.svg', icon), 'as=image-v2');
    const { width, height } = await sharp(await answer.arrayBuffer()).metadata();
    // The longer side should come to 1600, the other to 800. Dividing by 20 before rounding gives
    // 80 and 40, and forgives a few pixels either way.
    expect([width, height].map((length) => Math.round(length / 20))).toEqual([40, 80]);
  },
);

// Several rows aim at one branch of `decodeText` each. The Korean row repeats its syllable ten
// times, since fewer letters wouldn't count as enough Hangul and the paired bytes would be read as
// Chinese. In the Big5 row, high bytes stand alone but make up half of the text, which is too
// dense for a western one: there, 2 of 8 bytes are high. The program has a zero byte, so it has no
// words.
test.each([
  ['GBK', 'a.txt', [0xc4, 0xe3, 0xba, 0xc3], '你好'],
  ['UTF-16', 'a.txt', [0xff, 0xfe, 0x60, 0x4f], '你'],
  ['a western encoding', 'a.txt', [0x4d, 0xfc, 0x6c, 0x6c, 0x65, 0x72, 0x20, 0x80], 'Müller €'],
  ['Shift JIS', 'a.txt', [0x82, 0xa0, 0x82, 0xe8, 0x83, 0x41], 'ありア'],
  ['Big5', 'a.txt', [0xa5, 0x78, 0xc6, 0x57], '台灣'],
  ['EUC-KR', 'a.txt', Array.from({ length: 10 }, () => [0xb0, 0xa1]).flat(), '가'.repeat(10)],
  ['a file that ends in an accent', 'a.txt', [...Buffer.from('In the café', 'latin1')], 'In the café'],
  ['a torn file', 'a.txt', [...Buffer.from('港口的灯亮了一夜').subarray(1)], '\ufffd\ufffd口的灯亮了一夜'],
  ['an unknown ending', 'a.unknown', [...Buffer.from('Read me')], 'Read me'],
  ['a file without an ending', 'README', [...Buffer.from('Read me')], 'Read me'],
  ['a program without an ending', 'run', [0x7f, 0x45, 0, 1], ''],
])('the words of %s', async (_, name, bytes, text) => {
  const answer = await ask(await upload(name, Uint8Array.from(bytes)), 'as=text');
  expect(await answer.json()).toMatchObject({ text });
});

test('names in an archive are read as old programs wrote them', async () => {
  const name = '报告.txt';
  const written = Buffer.of(0xb1, 0xa8, 0xb8, 0xe6).toString('latin1');
  const packed = Buffer.from(zipSync({ 'aaaa.txt': strToU8('Calm water') }));
  // An archive holds each name twice: after the 30 fixed bytes of the entry's own header, and in
  // the directory at the end. The four letters `aaaa` give way to the four GBK bytes of the new
  // name, so no length or offset in the archive changes.
  for (const at of [30, packed.lastIndexOf('aaaa.txt')]) packed.write(written, at, 'latin1');
  const path = await upload('old.zip', packed);
  expect(await (await ask(path, 'as=archive')).json()).toMatchObject({ entries: [{ path: name }] });
  const answer = await ask(path, `as=entry&entry=${encodeURIComponent(name)}`);
  expect(await answer.text()).toBe('Calm water');
});

// 422 says that the file is there but can't be read, whereas 404 would say that there is none.
test('a video that can’t be read isn’t called gone', async () => {
  for (const name of ['film.avi', 'film.mkv'])
    expect((await ask(await upload(name, 'no video'), 'as=meta')).status).toBe(422);
});

test('a workbook shows days and times as calendars have them', async () => {
  const book = new Workbook();
  const day = new Date(Date.UTC(2026, 11, 24));
  const moment = new Date(Date.UTC(2026, 11, 24, 18, 30));
  // Workbooks keep a time as a fraction of a day, so half past six in the evening is 18.5 / 24.
  // Only the format of the cell, set below, makes it a time. Months count from 0 in `Date.UTC`, so
  // 11 is December.
  const row = book.addWorksheet('Times').addRow([day, moment, 18.5 / 24]);
  row.getCell(3).numFmt = 'h:mm';
  const path = await upload('times.xlsx', new Uint8Array(await book.xlsx.writeBuffer()));
  const page = await (await ask(path, 'as=spreadsheet-html-v9')).text();
  expect(page).toContain('<td>2026-12-24</td><td>2026-12-24 18:30</td><td>18:30</td>');
});

// The sum 0.1 + 0.2 is really 0.30000000000000004 and has to appear as 0.3. The second of the
// joined cells stays as an empty one, so the columns after it keep their places. The row after the
// hidden one is still called 3, as in the workbook.
test('a workbook shows shares, sums and answers as they are meant, joined cells once, and nothing hidden', async () => {
  const book = new Workbook();
  const sheet = book.addWorksheet('Sums');
  const nothing = { formula: '1/0', result: { error: '#DIV/0!' } };
  const isLate = { formula: 'C1>1', result: false };
  const row = sheet.addRow(['Rent', '', 0.1 + 0.2, 0.07, nothing, isLate]);
  sheet.addRow(['Salaries']).hidden = true;
  const money = sheet.addRow([1250.5, -80, 300]);
  ['"$"#,##0.00', '#,##0.00 "€"', '[$₹-4009]#,##0'].forEach((format, column) => {
    money.getCell(column + 1).numFmt = format;
  });
  book.addWorksheet('Drafts', { state: 'hidden' });
  sheet.mergeCells('A1:B1');
  row.getCell(4).numFmt = '0.00%';
  const path = await upload('sums.xlsx', new Uint8Array(await book.xlsx.writeBuffer()));
  const page = await (await ask(path, 'as=spreadsheet-html-v9')).text();
  expect(page).toContain(
    '<td>Rent</td><td></td><td class="number">0.3</td><td>7%</td><td>#DIV/0!</td><td>FALSE</td>',
  );
  expect(page).not.toMatch(/Drafts|Salaries/);
  expect(page).toContain('<th>3</th><td>$1,250.50</td><td>-80.00 €</td><td>₹300</td>');
});

// The heading and 2500 lines make 2501 rows. The price counts as a number although its comma is a
// decimal one, because commas are dropped before the check.
test('a long table with semicolons has its columns, and says where it was cut', async () => {
  const path = await upload('long.csv', 'name;price\n'.concat('boat;1,50\n'.repeat(2500)));
  const page = await (await ask(path, 'as=spreadsheet-html-v9')).text();
  expect(page).toContain('<td>boat</td><td class="number">1,50</td>');
  expect(page).toContain('The first 2000 of 2501 rows');
});

/**
 * One paragraph with one run of text: the document part is all that the test puts into the file.
 */
const LETTER_START =
  '<w:document xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main"><w:body><w:p><w:r><w:t>';
const LETTER_END = '</w:t></w:r></w:p></w:body></w:document>';

// As markdown, `[§ 4]:` could start a link definition, `*` emphasis and `<b>` a tag. Rendering the
// text the way the app does must give back the plain signs in a single paragraph.
test('the words of a letter keep their signs, which are no markdown', async () => {
  const body = `${LETTER_START}[§ 4]: 2*450 € &lt;b&gt;${LETTER_END}`;
  const path = await upload('lease.docx', zipSync({ 'word/document.xml': strToU8(body) }));
  const { text } = await (await ask(path, 'as=text')).json();
  expect(newParser().render(text)).toBe('<p>[§ 4]: 2*450 € &lt;b&gt;</p>\n');
});

// The first row has a quoted cell with a comma and doubled quotation marks inside, which must stay
// one cell. The language only changes the page's own words, here the download button.
test('cells of a table are text, never markup', async () => {
  const path = await upload('table.csv', 'a,"b ""c"", d"\n<script>alert(1)</script>,2');
  const page = await (await ask(path, 'as=spreadsheet-html-v9&lang=ja')).text();
  expect(page).toContain('<td>b &quot;c&quot;, d</td>');
  expect(page).toContain('&lt;script&gt;alert(1)&lt;/script&gt;');
  expect(page).toContain('ダウンロード');
});

// Expects `notes.md` to start with three versions: restoring the first doesn't remove the later
// ones but adds a fourth with the same text. Without a `rev`, the latest is given.
test('an older version of a file is given as it was, and restoring it adds one', async () => {
  const headers = { Authorization: `Bearer ${token}` };
  const list = await (await fetch(url('/knowledge-base/all-files'), { headers })).json();
  const { file_id: id } = list.items.find((one: { name: string }) => one.name === 'notes.md');
  const text = async (rev = '') =>
    (await fetch(url(`/knowledge-base/preview?file_id=${id}&rev=${rev}&token=${token}`))).text();
  const first = await text('1');
  expect(await text()).not.toBe(first);
  await fetch(url('/knowledge-base/revisions/restore'), {
    method: 'POST',
    headers,
    body: JSON.stringify({ file_id: id, version: 1 }),
  });
  expect(await text()).toBe(first);
  const { latest, items } = await (
    await fetch(url(`/knowledge-base/revisions?file_id=${id}`), { headers })
  ).json();
  expect([latest, items[0].version, items.length]).toEqual([4, 4, 4]);
});

/**
 * A small file with a huge amount of drawing: the page draws object 4 ten times, which draws
 * object 5 ten times, and so on through twelve levels, so the last rectangle would be filled 10^13
 * times.
 */
function endlessPdf() {
  const levels = 12;
  const drawing = (more: string, content: string) =>
    `<</Type/XObject/Subtype/Form/BBox[0 0 9 9]${more}/Length ${content.length}>>\nstream\n${content}\nendstream`;
  // The page's content is object 4, and so is level 0. Each level names the object after its own,
  // so level 0 points to 5 and level 11 to 16, the rectangle.
  const drawings = Array.from({ length: levels }, (_, level) =>
    drawing(`/Resources<</XObject<</X ${level + 5} 0 R>>>>`, '/X Do '.repeat(10)),
  );
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Count 1/Kids[3 0 R]>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 9 9]/Contents 4 0 R/Resources<</XObject<</X 4 0 R>>>>>>',
    ...drawings,
    drawing('', '0 0 9 9 re f'),
  ];
  const written = objects.map((object, place) => `${place + 1} 0 obj ${object} endobj\n`).join('');
  return `%PDF-1.7\n${written}trailer <</Root 1 0 R>>`;
}

/**
 * The only cell with content is `Rent`, but a name covers the whole sheet of 16,384 columns and
 * 1,048,576 rows, over 17 billion cells. The name is written into the XML of the finished
 * workbook.
 */
async function endlessWorkbook() {
  const book = new Workbook();
  book.addWorksheet('Named').addRow(['Rent']);
  const parts = unzipSync(new Uint8Array(await book.xlsx.writeBuffer()));
  const workbook = strFromU8(parts['xl/workbook.xml'] ?? new Uint8Array());
  const names = '</sheets><definedNames><definedName name="all">Named!$A$1:$XFD$1048576</definedName>';
  parts['xl/workbook.xml'] = strToU8(workbook.replace('</sheets>', `${names}</definedNames>`));
  return zipSync(parts);
}

const endlessDrawing = () =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="4000" height="4000"><filter id="f">
  <feTurbulence baseFrequency="0.05" numOctaves="200"/>${'<feMorphology radius="900"/>'.repeat(20)}</filter>
  <rect width="4000" height="4000" filter="url(#f)"/></svg>`;

// Eight readings race against thirty small requests, which take at least 1.5 seconds together. The
// test passes only if those are all answered before the first reading ends in any way, be it with
// an answer or an error. The drawing also goes up as `.png`, so its name doesn't tell that it is
// an SVG.
test.each([
  ['endless.pdf', 'as=slide&page=0', endlessPdf],
  ['endless.xlsx', 'as=spreadsheet-html-v9', endlessWorkbook],
  ['endless.svg', 'as=image-v2', endlessDrawing],
  ['endless.png', 'as=image-thumb-v1', endlessDrawing],
])('%s is read for hours, and holds up nobody else', async (name, query, write) => {
  const path = await upload(name, await write());
  const note = await upload('note.txt', 'Calm water');
  const leaving = new AbortController();
  const address = url(`${files}/download?path=${encodeURIComponent(path)}&token=${token}&${query}`);
  // Lists request many previews at once.
  const reading = Array.from({ length: 8 }, () => fetch(address, { signal: leaving.signal }));
  const read = Promise.race(reading).then(
    () => 'read',
    () => 'left',
  );
  const others = async () => {
    // Asks for long enough that the reading has begun.
    for (let asked = 0; asked < 30; asked += 1) {
      await (await ask(note, 'as=text')).json();
      await new Promise((resolve) => setTimeout(resolve, 50));
    }
    return 'answered';
  };
  expect(await Promise.race([read, others()])).toBe('answered');
  leaving.abort();
  // Aborted requests reject, so this waits for all of them to end without failing the test.
  await Promise.allSettled(reading);
});
