/*
 * Pastes a small text file into a field by sending it a paste event made inside the page.
 */
import type { Locator } from 'playwright-core';

export const pasteFile = (field: Locator, name: string) =>
  field.evaluate((area, fileName) => {
    const clipboardData = new DataTransfer();
    clipboardData.items.add(new File(['text'], fileName, { type: 'text/plain' }));
    area.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  }, name);
