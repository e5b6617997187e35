/*
 * Fills a cloud computer's folder with sample files: documents, nested folders, unusual names, a
 * large recording and many logs. Each file goes through one helper that makes its folder, writes
 * it and dates it, so the order of the calls decides the order of the dates.
 */
import { copyFileSync, mkdirSync, truncateSync, utimesSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { HOUR } from '../core/time';
import { seedPath } from './seedPath';

const MANY = 120;
/** Larger than the service lets the app open. */
const LARGE_BYTES = 12 * 1024 * 1024;

export function placeComputerFiles(root: string) {
  let age = 0;
  /** Each file is older than the last. */
  const place = (path: string, write: (place: string) => void) => {
    const target = join(root, path);
    // The date is set after writing, because writing would set it to now. Ages grow by three
    // hours: the report is 3 hours old, and "day 1.txt", the eighth file, is 24.
    mkdirSync(dirname(target), { recursive: true });
    write(target);
    age += 3 * HOUR;
    const at = new Date(Date.now() - age);
    utimesSync(target, at, at);
  };
  const text = (path: string, content: string) => place(path, (target) => writeFileSync(target, content));
  const copy = (path: string, seed: string) => place(path, (target) => copyFileSync(seedPath(seed), target));

  copy('documents/report.pdf', 'report.pdf');
  copy('pictures/coast.jpg', 'coast.jpg');
  text('harbour/berths.html', '<!doctype html><title>Berths</title><h1>Berths</h1><p>12 and 14 are free.');
  text('harbour/plans/2027/berths.csv', 'berth,until\n12,Sunday\n14,Monday\n');
  text('a#b %20.txt', 'A name with signs that addresses know.');
  // This is in the temporary folder, so clearTemporary has something to remove.
  text('tmp/download.part', 'half');
  place('recording.wav', (target) => {
    // Lengthening an empty file fills it with zeros, so the size is reached without holding 12 MiB
    // in memory.
    writeFileSync(target, '');
    truncateSync(target, LARGE_BYTES);
  });
  for (let day = 1; day <= MANY; day += 1) text(`logs/day ${day}.txt`, `Day ${day}: calm.`);
  text('.cache/pages.bin', 'cached'.repeat(1000));
}
