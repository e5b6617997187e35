/*
 * Fetches the slide list for a language, downloads its pictures one by one, waits until no poster
 * is open, then stores the set and deletes folders that no stored set uses. Nothing is stored
 * before all pictures are there, so a failed download leaves the old slides in use. Pictures that
 * were completed stay on disk and are skipped by the next attempt. Errors aren't passed to the
 * caller; they only delay the next attempt for that language.
 */
import { api } from '@/api/api';
import type { UiLanguage } from '@/i18n/languages';
import { getLanguage } from '@/i18n/translation';
import { createTimers } from '@/lib/timers';
import { cacheFolder, listFolder, moveFile, removeFile } from '@/platform/files/fileSystem';
import { downloadFile } from '@/platform/files/fileTransfer';
import { appState } from '@/platform/system/appState';
import { readShowcase, type SlideToFetch } from './showcaseAnswer';
import { loadShowcases, storedShowcases, storeShowcase } from './showcaseStore';
import { isPicture, whenNoPosterIsOpen } from './shownPoster';

const HOUR = 60 * 60_000;
const FRESH_MS = 6 * HOUR;
const AFTER_FAILURE_MS = HOUR / 2;
const SYNC_AFTER_MS = 8000;
const RETRY_WHEN_BUSY_MS = 30_000;

/**
 * Kept only in memory, so a new run may try again without waiting out the half hour.
 */
const failedAt = new Map<UiLanguage, number>();
/**
 * Shared by all languages: a call during a running sync returns at once, even if it asks for
 * another language.
 */
let isRunning = false;

/**
 * Without `since` the age is infinite, so the answer is false. With a limit of 6 hours, an age of
 * 5 hours is young enough and one of exactly 6 isn't.
 */
const isYoungerThan = (ms: number, since = Number.NEGATIVE_INFINITY) => {
  const ageMs = Date.now() - since;
  // `ageMs` is negative if the device's clock was set back.
  return ageMs >= 0 && ageMs < ms;
};

/** Downloads the slides in advance, because posters often appear without a network. */
export async function syncShowcase(language: UiLanguage = getLanguage()): Promise<void> {
  if (isRunning || !cacheFolder) return;
  isRunning = true;
  try {
    // Needed before `checkedAt` can be read, and before storeShowcase writes all sets back.
    await loadShowcases();
    if (isYoungerThan(FRESH_MS, storedShowcases().get(language)?.checkedAt)) return;
    if (isYoungerThan(AFTER_FAILURE_MS, failedAt.get(language))) return;
    const found = readShowcase(await api.appShowcase(language), language);
    if (!found) throw new Error('No slides');
    for (const slide of found.slides) await fetchPicture(slide);
    // `isRunning` stays true during this wait, so an open poster also holds back further syncs.
    await whenNoPosterIsOpen();
    const slides = found.slides.map(({ image, ...stored }) => stored);
    await storeShowcase(language, { ...found, slides, checkedAt: Date.now() });
    // Has to follow storing, because the folders in use are read from the store. If it fails, the
    // sync still counts as successful.
    await removeOldSets().catch(() => {});
  } catch {
    failedAt.set(language, Date.now());
  } finally {
    isRunning = false;
  }
}

async function fetchPicture({ image, file }: SlideToFetch) {
  const target = cacheFolder + file;
  if (await isPicture(target)) return;
  // The final name is given only after the status and the content were checked. An interrupted
  // download therefore can't leave a partial file under `target`.
  const part = `${target}.part`;
  const { status } = await downloadFile({ url: image, toUri: part });
  if (status < 200 || status > 299 || !(await isPicture(part))) {
    await removeFile(part);
    throw new Error('Not a picture');
  }
  await moveFile(part, target);
}

async function removeOldSets() {
  const root = 'showcase/';
  /** Such as "showcase/spring/en/". */
  const currentFolders = [...storedShowcases().values()].map(({ dir }) => dir);
  for (const set of await listFolder(cacheFolder + root)) {
    const setFolder = `${root}${set}/`;
    // If only "showcase/spring/en/" is in use, "showcase/winter/" is deleted as a whole, while
    // "showcase/spring/" stays and loses just its other language folders.
    if (!currentFolders.some((dir) => dir.startsWith(setFolder))) {
      await removeFile(cacheFolder + setFolder);
      continue;
    }
    for (const language of await listFolder(cacheFolder + setFolder)) {
      const folder = `${setFolder}${language}/`;
      if (!currentFolders.includes(folder)) await removeFile(cacheFolder + folder);
    }
  }
}

let isScheduled = false;

/** Checks for new slides soon after each return to the app. */
export function scheduleShowcaseSync(isBusy: () => boolean) {
  // The subscription below is never ended, so it is made only once; a later call's `isBusy` is
  // ignored.
  if (isScheduled) return;
  isScheduled = true;
  const timers = createTimers<'sync'>();
  const syncAfter = (ms: number) =>
    timers.after('sync', ms, () => {
      // The app may have left the foreground during the wait. Its next return starts a new one.
      if (appState.current() !== 'active') return;
      if (isBusy()) syncAfter(RETRY_WHEN_BUSY_MS);
      else void syncShowcase();
    });
  syncAfter(SYNC_AFTER_MS);
  appState.subscribe((phase) => {
    if (phase === 'active') syncAfter(SYNC_AFTER_MS);
  });
}
