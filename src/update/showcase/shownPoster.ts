import { createEvent } from '@/lib/event';
import { fileInfo } from '@/platform/files/fileSystem';
import { isTabletWindow } from '@/ui/layout/windowSizes';
import type { PosterSlide } from './showcaseAnswer';

/** Smaller files are broken pictures. */
const MIN_PICTURE_BYTES = 2048;

let openPosters = 0;
const lastPosterClosed = createEvent();

let shownSlide: PosterSlide | null = null;
const decodedUris = new Set<string>();

/** Keeps the slides unchanged until the returned function is called. */
export function noteUpdateScreen(): () => void {
  openPosters += 1;
  let isOpen = true;
  return () => {
    if (!isOpen) return;
    isOpen = false;
    openPosters -= 1;
    if (openPosters === 0) lastPosterClosed.emit();
  };
}

export const whenNoPosterIsOpen = (): Promise<void> =>
  new Promise((resolve) => {
    if (openPosters === 0) return resolve();
    const stop = lastPosterClosed.subscribe(() => {
      stop();
      resolve();
    });
  });

export function noteShownSlide(slide: PosterSlide | null) {
  shownSlide = slide;
}

export function notePosterDecoded(uri: string) {
  decodedUris.add(uri);
}

export async function isPicture(uri: string): Promise<boolean> {
  const info = await fileInfo(uri);
  return info.exists && !info.isFolder && info.size >= MIN_PICTURE_BYTES;
}

/** The slide on screen, which stays visible during a restart. */
export async function reloadPoster(): Promise<{ image?: string; bg: string } | null> {
  if (!shownSlide) return null;
  const { uri, bg } = shownSlide;
  const isReady = uri !== undefined && decodedUris.has(uri) && (await isPicture(uri).catch(() => false));
  return isReady ? { image: uri, bg } : { bg };
}

/** On wide screens, slides made for phones would lose too much if they filled the screen. */
export const posterContained = (width: number, height: number) =>
  width > height || isTabletWindow(width, height);
