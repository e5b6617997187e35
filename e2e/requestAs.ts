/*
 * Sends a request from inside the page with the token in its local storage, PUT unless another
 * method is given.
 */
import type { Page } from 'playwright-core';

/** Sends a request as the page's user would from another device. */
export const requestAs = (page: Page, path: string, body: unknown, method = 'PUT') =>
  page.evaluate(
    async ([url, text, way]) => {
      const token = localStorage.getItem('duriv.session.access');
      const headers = { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` };
      const answer = await fetch(url, { method: way, headers, body: text });
      // fetch() doesn't reject on error statuses, so a refusal has to be thrown here.
      if (!answer.ok) throw new Error(`${url}: ${answer.status}`);
    },
    [`/api${path}`, JSON.stringify(body), method] as const,
  );
