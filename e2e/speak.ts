import type { Page } from 'playwright-core';
import { becomes } from './becomes';

/** A second, in the pieces in which sound goes to the server. */
const PIECES = 10;

/** Speaks into a composer until it was heard: on a busy machine, a microphone takes its time before any sound comes. */
export async function speak(page: Page, startButton: string) {
  let heard = 0;
  // Counted as it comes: the server may have answered before the press is over here.
  page.on('websocket', (socket) => {
    if (!socket.url().includes('/audio/stream')) return;
    socket.once('framereceived', () => {
      socket.on('framesent', () => {
        heard += 1;
      });
    });
  });
  await page.getByRole('button', { name: startButton, exact: true }).click();
  await becomes(async () => heard >= PIECES, true);
}
