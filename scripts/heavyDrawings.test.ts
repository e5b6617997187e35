import { execFileSync } from 'node:child_process';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { fetchPackages, findJava, Missing, versionOf } from './kotlin-check/tools';

const RULE = 'node_modules/expo-image/android/src/main/java/expo/modules/image/svg/LightDrawing.kt';

const ASKS = `package expo.modules.image.svg
fun main(drawings: Array<String>) = drawings.forEach {
  println(try { readDrawing(it.byteInputStream()); "fine" } catch (ex: java.io.IOException) { ex.message })
}`;

/** What the phones' own rule says of each drawing, or nothing where there is no compiler. */
function askPhone(drawings: readonly string[]): string[] | null {
  const folder = mkdtempSync(join(tmpdir(), 'duriv-drawings-'));
  try {
    const java = findJava();
    const library = join(fetchPackages(versionOf('kotlin')), 'kotlin-compiler/lib');
    const standard = join(library, 'kotlin-stdlib.jar');
    const asks = join(folder, 'Asks.kt');
    writeFileSync(asks, ASKS);
    const compiler = ['org.jetbrains.kotlin.cli.jvm.K2JVMCompiler', '-no-stdlib', '-no-reflect'];
    execFileSync(java, [
      ...['-XX:TieredStopAtLevel=1', '-cp', join(library, '*'), ...compiler],
      ...['-cp', standard, '-d', folder, resolve(RULE), asks],
    ]);
    const classes = ['-cp', `${folder}:${standard}`, 'expo.modules.image.svg.AsksKt'];
    return execFileSync(java, [...classes, ...drawings], { encoding: 'utf8' })
      .trim()
      .split('\n');
  } catch (error) {
    if (error instanceof Missing) return null;
    throw error;
  } finally {
    rmSync(folder, { recursive: true });
  }
}

const svg = (content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink">${content}</svg>`;
const levels = (write: (level: number) => string) =>
  Array.from({ length: 12 }, (_, before) => write(before + 1)).join('');
const clips = (part: (before: number) => string) =>
  levels((n) => `<clipPath id="c${n}">${part(n - 1).repeat(9)}</clipPath>`);

const ENTITIES = "The drawing's entities are too long";
const CLIPS = "The drawing's clips take too long";

const DRAWINGS: readonly (readonly [what: string, drawing: string, answer: string])[] = [
  ['a namespace as entity', `<!DOCTYPE svg [<!ENTITY a "http://a.b">]>${svg('<g xmlns:a="&a;"/>')}`, 'fine'],
  [
    'entities of entities',
    `<!DOCTYPE svg [${levels((n) => `<!ENTITY e${n} "${`&e${n - 1};`.repeat(9)}">`)}]>${svg('&e9;')}`,
    ENTITIES,
  ],
  [
    'clips as drawing programs write them',
    svg(
      '<style>.a{fill:none}.b{clip-path:url(#c)}</style><rect id="r"/>' +
        '<clipPath id="c"><rect class="a"/><use xlink:href="#r"/></clipPath><g class="b"/>',
    ),
    'fine',
  ],
  ['clips of clips', svg(clips((before) => `<rect clip-path="url(#c${before})"/>`)), CLIPS],
  [
    'clips of clips by style',
    svg(
      `<style>${levels((n) => `.c${n}{x:"}";clip-path:url(#c${n})}`)}</style>${clips((before) => `<rect class="c${before}"/>`)}`,
    ),
    CLIPS,
  ],
  [
    'a clip of thousands of lines',
    svg(`<path id="p" d="M0 0${'L9 1 1 9'.repeat(999)}"/><clipPath><use xlink:href="#p"/></clipPath>`),
    CLIPS,
  ],
];

test('phones refuse small drawings that would keep them busy for hours, and no others', () => {
  const said = askPhone(DRAWINGS.map(([, drawing]) => drawing));
  if (!said) return;
  expect(DRAWINGS.map(([what], at) => [what, said[at]])).toEqual(
    DRAWINGS.map(([what, , answer]) => [what, answer]),
  );
}, 120_000);
