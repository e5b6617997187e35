/*
 * Sends a PUT from inside the page with the token in its session storage.
 */
import type { Page } from 'playwright-core';

/** What the page's user has changed on another device. */
export const putAs = (page: Page, path: string, body: unknown) =>
  page.evaluate(
    async ([url, text]) => {
      const token = sessionStorage.getItem('duriv.session.access');
      const headers = { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` };
      const answer = await fetch(url, { method: 'PUT', headers, body: text });
      // fetch() resolves on error statuses too, so without this a refused change would go
      // unnoticed.
      if (!answer.ok) throw new Error(`${url}: ${answer.status}`);
    },
    [`/api${path}`, JSON.stringify(body)] as const,
  );
