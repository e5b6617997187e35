import { router } from 'expo-router';
import type { ChatSelection } from '@/conversations/models/chatModels';
import type { PickedFile } from '@/files/pickedFile';
import type { UiLanguage } from '@/i18n/languages';
import { asHref, type RouteParams } from '@/navigation/openRoutes';
import { appRefMarkup } from './appReference';
import { openExistingContextChatSheet, openNewChatWith, openTemporaryChatSheet } from './chatRoutes';
import { improveDraft } from './improveDraft';
import { type CreatedFileKind, createDraft, createFileDraft, improveWithReferences } from './requestTexts';
import { assistantVoiceFile, stageAssistantFiles, type VoiceTake } from './stagedFiles';
import { stageRequest } from './stagedRequests';

type HandedOverApp = {
  id?: string | number | null;
  token?: string | null;
  title?: string | null;
  url?: string | null;
  origin_conversation_id?: string | null;
};

/**
 * Opens the chat in which the app was made, or a new one, with the beginning of a request in the composer. The
 * user completes and sends it.
 */
export async function requestImproveApp(app: HandedOverApp, language: UiLanguage, extra = ''): Promise<void> {
  const params = {
    improveAppId: String(app.id ?? ''),
    improveAppToken: app.token ?? '',
    improveAppTitle: app.title ?? '',
    improveAppUrl: app.url ?? '',
    improvePrefill: improveDraft(app.title, language) + extra.trim(),
  };
  const origin = app.origin_conversation_id?.trim();
  try {
    if (origin) router.navigate(asHref({ pathname: '/chat/[id]', params: { ...params, id: origin } }));
    else openNewChatWith(params);
  } catch {
    // The router isn't mounted yet.
  }
}

export const selectionParams = (selection?: ChatSelection | null): RouteParams =>
  selection ? { sendModel: selection.model, sendEffort: selection.effort } : {};

const referenceTo = ({ id, ...app }: HandedOverApp) =>
  appRefMarkup({ ...app, id: id == null ? null : String(id) });

async function sendAboutApp(
  app: HandedOverApp,
  request: string,
  files: readonly PickedFile[],
  selection?: ChatSelection | null,
) {
  const nonce = `${Date.now()}-${app.id ?? 'app'}`;
  const params = {
    ...(files.length
      ? { sharedFilesKey: stageAssistantFiles(files), fileAskText: request, fileAskNonce: nonce }
      : { sendNonce: stageRequest(request) }),
    ...selectionParams(selection),
  };
  const origin = app.origin_conversation_id?.trim();
  if (origin) openExistingContextChatSheet(origin, params);
  else await openTemporaryChatSheet(params);
}

/** Sends the request in a chat sheet above the current screen. Rejects if the chat can't be opened. */
export const requestImproveAppAndSend = (
  app: HandedOverApp,
  language: UiLanguage,
  text: string,
  files: readonly PickedFile[] = [],
  selection?: ChatSelection | null,
): Promise<void> => {
  const request = improveDraft(app.title, language) + (text.trim() || improveWithReferences(language));
  return sendAboutApp(app, `${request}\n${referenceTo(app)}`, files, selection);
};

/** Like `requestImproveAppAndSend`, for a request that was spoken on another screen. */
export function requestImproveAppVoiceAndSend(
  app: HandedOverApp,
  language: UiLanguage,
  take: VoiceTake,
  files: readonly PickedFile[] = [],
  text = '',
  selection?: ChatSelection | null,
): Promise<void> {
  const parts = [improveDraft(app.title, language), text.trim(), referenceTo(app)].filter(Boolean);
  return sendAboutApp(app, parts.join('\n'), [...files, assistantVoiceFile(take)], selection);
}

/** For a screen that asks what to make: the request is sent in a new chat. */
const sendInNewChat = (request: string) => openNewChatWith({ sendNonce: stageRequest(request) });

export const requestCreateApp = (text: string, language: UiLanguage) =>
  sendInNewChat(createDraft(language) + text.trim());

export const requestCreateFile = (kind: CreatedFileKind, text: string, language: UiLanguage) =>
  sendInNewChat(createFileDraft(kind, language) + text.trim());
