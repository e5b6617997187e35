import type { Page } from 'playwright-core';
import { becomes } from './becomes';

/** One second, in the pieces that are sent to the server. */
const PIECES = 10;

/** Speaks into a composer until the server has received sound: on a busy machine the microphone starts late. */
export async function speak(page: Page, startButton: string) {
  let heard = 0;
  // Listens before the click: the server may answer before it returns.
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
