/*
 * Connects the name of each sample file with a function that supplies its content. Nothing is read
 * or generated until that function is called, and each call does the work again. Some functions
 * return a promise and others the sample itself, so callers should await the result in either
 * case. Besides ordinary files there are edge cases: an archive without entries, and two files
 * whose content doesn't fit their extension.
 */
import { readFileSync } from 'node:fs';
import { seedPath } from '../files/seedPath';
import { logbooks, notes } from './archives';
import { handbook, presentation, slidePages } from './documents';
import { lighthouse } from './model';
import { drawing, panorama, scan, uprightVideo } from './pictures';
import { log, note, station, webPage } from './texts';

export type Sample = {
  content: Uint8Array | string;
  /**
   * Further files that go with the sample, by name: the upright video comes with the unrotated
   * clip, the presentation with its slides as PDF.
   */
  beside?: Readonly<Record<string, Uint8Array>>;
};

/**
 * Reads synchronously, so a missing seed throws when its sample is requested, not when the module
 * loads.
 */
const seed = (name: string) => readFileSync(seedPath(name));

/** One file of each kind that the app opens, read or generated on request. */
export const SAMPLES: ReadonlyMap<string, () => Sample | Promise<Sample>> = new Map<
  string,
  () => Sample | Promise<Sample>
>([
  ['coast.jpg', () => ({ content: seed('coast.jpg') })],
  ['panorama.jpg', async () => ({ content: await panorama() })],
  ['boat.svg', () => ({ content: drawing })],
  ['scan.tiff', async () => ({ content: await scan() })],
  ['waves.mp4', () => ({ content: seed('clip.mp4') })],
  ['upright.mp4', async () => ({ content: await uprightVideo(), beside: { 'album.mp4': seed('clip.mp4') } })],
  ['voice.mp3', () => ({ content: seed('voice.mp3') })],
  ['handbook.pdf', () => ({ content: handbook() })],
  ['september.odp', () => ({ content: presentation(), beside: { 'pages.pdf': slidePages() } })],
  ['sales.csv', () => ({ content: seed('sales.csv') })],
  ['berths.xlsx', () => ({ content: seed('berths.xlsx') })],
  ['station.json', () => ({ content: station })],
  ['tide.log', () => ({ content: log })],
  ['sailing.md', () => ({ content: note })],
  ['tides.html', () => ({ content: webPage })],
  ['logbooks.zip', () => ({ content: logbooks() })],
  ['note.zip', () => ({ content: notes(1) })],
  ['notes.zip', () => ({ content: notes(3) })],
  ['empty.zip', () => ({ content: notes(0) })],
  ['lighthouse.glb', () => ({ content: lighthouse() })],
  ['broken.zip', () => ({ content: 'This is no archive' })],
  ['logo.ai', () => ({ content: 'This is no drawing' })],
]);
