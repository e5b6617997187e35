import { newSharedChatRoute } from '@/chat/requests/chatRoutes';
import { stageAssistantFiles } from '@/chat/requests/stagedFiles';
import type { PickedFile } from '@/composer/attachments/pickedFile';
import { createEvent } from '@/lib/event';
import { clearSharedPayloads, readSharedPayloads, SHARE_INTENT_HOST } from '@/platform/files/shareIntake';
import { noteArrival } from '@/update/gate/arrivals';
import { noteIncoming, wasHandledBeforeReload } from './handledBeforeReload';
import { importFile, sweepOldCopies } from './importFile';
import { keepWaiting, takeWaiting } from './waitingShares';

const SAME_WITHIN_MS = 10_000;
const FILE_URL = /^(file|content):\/\//i;
const SHARE_URL = new RegExp(`^[a-z][\\w+.-]*://${SHARE_INTENT_HOST}/?([?#].*)?$`, 'i');

let pending: Promise<void>[] = [];
/** Some launchers hand the same file over twice. */
const acceptedAt = new Map<string, number>();
let launchedWith = false;
const arrived = createEvent();
let reporter: ((text: string) => void) | null = null;
let unreported: string[] = [];

export const isIncomingUrl = (url: string) => FILE_URL.test(url) || SHARE_URL.test(url);
export const hasIncomingFiles = () => pending.length > 0;
export const onIncomingFiles = arrived.subscribe;
export const launchedWithIncomingFiles = () => launchedWith;

function report(text: string) {
  if (reporter) reporter(text);
  else unreported.push(text);
}

/** Says what went wrong, also with what came before anybody could say it. */
export function setIncomingErrorReporter(next: (text: string) => void) {
  reporter = next;
  for (const text of unreported) next(text);
  unreported = [];
  return () => {
    if (reporter === next) reporter = null;
  };
}

async function importShared() {
  let payloads: Awaited<ReturnType<typeof readSharedPayloads>>;
  try {
    payloads = await readSharedPayloads();
  } finally {
    // Each share is taken once, also one that can't be read.
    await clearSharedPayloads().catch(() => {});
  }
  const files: PickedFile[] = [];
  const texts: string[] = [];
  for (const payload of payloads) {
    if (payload.kind === 'text') {
      const text = payload.text ?? '';
      if (text) texts.push(text);
    } else if (FILE_URL.test(payload.uri)) {
      const file = await importFile(payload, report);
      if (file) files.push(file);
    }
  }
  keepWaiting(files, texts);
}

async function importArrival(url: string, atLaunch: boolean) {
  if (atLaunch && (await wasHandledBeforeReload(url))) return;
  await sweepOldCopies();
  if (SHARE_URL.test(url)) return importShared();
  const file = await importFile({ uri: url, mimeType: null }, report);
  if (file) keepWaiting([file], []);
}

/** Takes in what another app handed over, under the address by which the system opened this one. */
export function receiveIncoming(url: string, atLaunch: boolean) {
  launchedWith ||= atLaunch;
  const now = Date.now();
  for (const [known, at] of acceptedAt) if (now - at > SAME_WITHIN_MS) acceptedAt.delete(known);
  if (!SHARE_URL.test(url)) {
    if (acceptedAt.has(url)) return;
    acceptedAt.set(url, now);
  }
  noteIncoming(url);
  pending.push(importArrival(url, atLaunch).catch(() => {}));
  arrived.emit();
}

/** The new chat that takes everything that has arrived; null when there is nothing for it. */
export async function claimIncomingChatRoute() {
  const claimed = pending;
  pending = [];
  await Promise.all(claimed);
  const { files, text } = await takeWaiting();
  if (!files.length && !text) return null;
  // Whoever went on meanwhile was about to press something else than what comes up now.
  noteArrival();
  return {
    pathname: '/(tabs)/assistant',
    params: {
      ...newSharedChatRoute().params,
      ...(files.length && { sharedFilesKey: stageAssistantFiles(files) }),
      // The user has shared it: it may wait like a text of their own. First it is read, and no keyboard covers it.
      ...(text && { outsideText: text, sendText: text, focus: '' }),
    },
  };
}
