/*
 * Starts a client and adds the sharing modules' functions, along with ways to open the share sheet
 * and the sheet for adding people. Both ways put a closing function on a common list, which
 * `leave` runs through before it leaves the client.
 */
import type { ShareHost, ShareSheet, ShareSubject } from '@/sharing/access/shareSheet';
import { startClient } from './accountClient';

/** An app that shares things as its sheets do, without views. */
export async function startShareClient(origin: string, account = 'anna@example.com') {
  const app = await startClient(origin, account, { follows: false });
  // Loaded after the client has started, so that these come from the current module registry and
  // not from before a restart.
  const sheets: typeof import('@/sharing/access/shareSheet') = require('@/sharing/access/shareSheet');
  const loading: typeof import('@/sharing/access/loadShare') = require('@/sharing/access/loadShare');
  const choices: typeof import('@/sharing/access/choices') = require('@/sharing/access/choices');
  const passwords: typeof import('@/sharing/access/linkPassword') = require('@/sharing/access/linkPassword');
  const links: typeof import('@/sharing/access/linkActions') = require('@/sharing/access/linkActions');
  const members: typeof import('@/sharing/access/memberChanges') = require('@/sharing/access/memberChanges');
  const people: typeof import('@/sharing/people/addPeople') = require('@/sharing/people/addPeople');
  const clipboard: typeof import('./platform/system/clipboard') = require('./platform/system/clipboard');
  const surroundings = { ownerId: app.session.getUserId() ?? '', queries: app.queryClient };
  // Closing functions in order of opening. They stay listed even if a test has already called one.
  const open: (() => void)[] = [];
  return {
    ...app,
    ...choices,
    ...passwords,
    ...links,
    ...members,
    // Read at call time, because `copiedText` is reassigned on each copy and a spread would freeze
    // its first value.
    copied: () => clipboard.copiedText,
    openSheet(subject: ShareSubject, host: Partial<ShareHost> = {}): ShareSheet & { leave: () => void } {
      // Fields given by the test replace these defaults, so it need only name those it cares
      // about.
      const whole = { fallbackTitle: '', onClose() {}, ...host };
      const sheet = sheets.createShareSheet(subject, { ...surroundings, host: () => whole });
      const leave = loading.startShareSheet(sheet);
      open.push(leave);
      return Object.assign(sheet, { leave });
    },
    openPeople(
      conversationId: string,
      onAdded: (count: number, isDone: boolean) => void,
      onLateFailure = (_: string) => {},
    ) {
      const sheet = people.createAddPeople(conversationId, { ...surroundings, onAdded, onLateFailure });
      const close = sheet.open();
      open.push(close);
      // A copy with `close` added, unlike `openSheet`, which extends the sheet itself.
      return { ...sheet, close };
    },
    leave() {
      for (const close of open) close();
      app.leave();
    },
  };
}

export type ShareClient = Awaited<ReturnType<typeof startShareClient>>;
