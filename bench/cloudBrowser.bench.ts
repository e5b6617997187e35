import type { WebSocketRoute } from 'playwright-core';
import { PAGE_WITHOUT_APP } from '../e2e/app';
import type { Bench } from '../scripts/bench';
import { countDrawnViews } from './drawnViews';
import { withApp } from './withApp';

const ANSWERS = 1000;

/** Counts views that are drawn again by dragging, by scrolling and by answers that bring nothing new. */
async function redrawn(): Promise<number> {
  return withApp(async (app) => {
    const page = await app.open(PAGE_WITHOUT_APP);
    let line: WebSocketRoute | undefined;
    await page.routeWebSocket('**/browser/stream/control*', (socket) => {
      line = socket;
      const server = socket.connectToServer();
      socket.onMessage((message) => server.send(message));
      server.onMessage((message) => socket.send(message));
    });
    const drawn = await countDrawnViews(page, 'session.pictureEvents');
    await page.goto(`${app.service.international}/browser?view=c`);
    await page.getByRole('button', { name: 'Take control', exact: true }).click();
    await page.getByText('You are in control').waitFor();
    const { mouse } = page;
    const swipe = async (dx: number, dy: number) => {
      await mouse.move(200, 300);
      await mouse.down();
      for (let step = 1; step <= 60; step += 1) await mouse.move(200 + dx * step, 300 + dy * step);
      await mouse.up();
    };
    await swipe(1, 0);
    await page.waitForTimeout(3000);
    const before = await drawn();
    await swipe(1, 0);
    await swipe(0, 1);
    const state = await (await fetch(`${app.service.international}/dev/browser`)).json();
    for (let seq = 0; seq < ANSWERS; seq += 1)
      line?.send(JSON.stringify({ ...state, type: 'state', id: 0, seq, accepted: true }));
    await page.waitForTimeout(300);
    return before ? (await drawn()) - before : Number.POSITIVE_INFINITY;
  });
}

const benches: Bench[] = [
  {
    name: 'the page of the cloud browser redrawn by touches and 1,000 answers without news',
    limit: 0,
    run: redrawn,
  },
];

export default benches;
