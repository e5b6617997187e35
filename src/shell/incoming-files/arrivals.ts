import { newTemporaryChatRoute } from '@/chat/requests/chatRoutes';
import { stageAssistantFiles } from '@/chat/requests/stagedFiles';
import type { PickedFile } from '@/files/pickedFile';
import { createEvent } from '@/lib/event';
import { clearSharedPayloads, readSharedPayloads, SHARE_INTENT_HOST } from '@/platform/files/shareIntake';
import { noteArrival } from '@/update/gate/arrivals';
import { rememberHandledUrl, wasHandledBeforeReload } from './handledBeforeReload';
import { importFile, sweepOldCopies } from './importFile';
import { storeShares, takeStoredShares } from './storedShares';

// Files and texts that other apps share with this one. `arrival` fires when Android delivers their address.
// They are imported at once, and opened when a page claims them.

const DUPLICATE_WITHIN_MS = 10_000;
const FILE_URL = /^(file|content):\/\//i;
const SHARE_URL = new RegExp(`^[a-z][\\w+.-]*://${SHARE_INTENT_HOST}/?([?#].*)?$`, 'i');

let pendingImports: Promise<void>[] = [];
/** Times by URL: some launchers deliver the same file twice. */
const acceptedAt = new Map<string, number>();
let isLaunchedWithFiles = false;
const arrival = createEvent();
let reporter: ((text: string) => void) | null = null;
let unreportedErrors: string[] = [];

export const isIncomingUrl = (url: string) => FILE_URL.test(url) || SHARE_URL.test(url);
export const hasIncomingFiles = () => pendingImports.length > 0;
export const onIncomingFiles = arrival.subscribe;
export const launchedWithIncomingFiles = () => isLaunchedWithFiles;

function reportError(text: string) {
  if (reporter) reporter(text);
  else unreportedErrors.push(text);
}

export function setIncomingErrorReporter(next: (text: string) => void) {
  reporter = next;
  for (const text of unreportedErrors) next(text);
  unreportedErrors = [];
  return () => {
    if (reporter === next) reporter = null;
  };
}

async function importShared() {
  let payloads: Awaited<ReturnType<typeof readSharedPayloads>>;
  try {
    payloads = await readSharedPayloads();
  } finally {
    // Also cleared after a failure, so that no share is imported twice.
    await clearSharedPayloads().catch(() => {});
  }
  const files: PickedFile[] = [];
  const texts: string[] = [];
  for (const payload of payloads) {
    if (payload.kind === 'text') {
      const text = payload.text ?? '';
      if (text) texts.push(text);
    } else if (FILE_URL.test(payload.uri)) {
      const file = await importFile(payload, reportError);
      if (file) files.push(file);
    }
  }
  storeShares(files, texts);
}

async function importArrival(url: string, atLaunch: boolean) {
  if (atLaunch && (await wasHandledBeforeReload(url))) return;
  await sweepOldCopies();
  if (SHARE_URL.test(url)) return importShared();
  const file = await importFile({ uri: url, mimeType: null }, reportError);
  if (file) storeShares([file], []);
}

export function receiveIncoming(url: string, atLaunch: boolean) {
  isLaunchedWithFiles ||= atLaunch;
  const now = Date.now();
  for (const [known, at] of acceptedAt) if (now - at > DUPLICATE_WITHIN_MS) acceptedAt.delete(known);
  if (!SHARE_URL.test(url)) {
    if (acceptedAt.has(url)) return;
    acceptedAt.set(url, now);
  }
  rememberHandledUrl(url);
  pendingImports.push(importArrival(url, atLaunch).catch(() => {}));
  arrival.emit();
}

export async function claimIncomingChatRoute() {
  const claimedImports = pendingImports;
  pendingImports = [];
  await Promise.all(claimedImports);
  const { files, text } = await takeStoredShares();
  if (!files.length && !text) return null;
  // An update must not interrupt the user, who is about to read the shared content.
  noteArrival();
  return {
    pathname: '/(tabs)/assistant',
    params: {
      ...newTemporaryChatRoute().params,
      ...(files.length && { sharedFilesKey: stageAssistantFiles(files) }),
      // The chat shows the shared text without opening the keyboard, so that the user can read it before
      // sending.
      ...(text && { sendText: text, focus: '' }),
    },
  };
}
