import type { Page } from 'playwright-core';

/** A second, in the pieces in which sound goes to the server. */
const PIECES = 10;

/** Speaks into a composer until it was heard: on a busy machine, a microphone takes its time before any sound comes. */
export async function speak(page: Page, startButton: string) {
  const opened = page.waitForEvent('websocket', (socket) => socket.url().includes('/audio/stream'));
  await page.getByRole('button', { name: startButton, exact: true }).click();
  const socket = await opened;
  await socket.waitForEvent('framereceived');
  for (let piece = 0; piece < PIECES; piece += 1) await socket.waitForEvent('framesent');
}
