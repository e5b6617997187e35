/*
 * Builds the address, headers and JSON body of the request that sends a chat message and streams
 * its reply. The three functions keep no state, so a caller that retries can build the request
 * anew with a fresh token and the same message id. Options are spread over the query and the body,
 * and `mentionBots` goes into both.
 */
import { apiRoot, keptApiUrls } from '@/api/origins/apiOrigins';
import { appSiteOn } from '@/api/origins/networkHints';
import type { AttachmentBlock } from '@/api/records/attachmentBlock';
import { sendModel } from '@/conversations/models/chatModels';
import { clientTimezone } from '@/i18n/timeZone';

/** Tells the server which cards this app can show. */
export const RUN_CAPABILITIES = {
  maps_caps: '1',
  plat_caps: '1',
  plat_inline_caps: '1',
  build_caps: '1',
  calendar_caps: '1',
  chart_caps: '1',
  chart_ref_caps: '1',
  chart_sma_caps: '1',
  viz_caps: '1',
  viz_v2_caps: '1',
  cards_caps: '1',
  ui_caps: '1',
  ask_caps: '1',
} as const;
export const SITE_CAPABILITIES = { site_caps: '1' } as const;

export type RunRequest = {
  conversationId: string;
  message: string;
  messageContent?: readonly AttachmentBlock[];
  model?: string | null;
  reasoningEffort?: string | null;
  language?: string;
  surfaceKind?: string;
  scenarioIntent?: string;
  mentionConnectors?: readonly string[];
  mentionBots?: readonly string[];
  skillId?: string;
  /** The id of the computer on which the reply works. */
  localDevice?: string;
  /** The server expects it, but chats have none to send. */
  controlDeviceId?: string;
  isNewConversation?: boolean;
  incognito?: boolean;
  continueReply?: boolean;
};

export function runAddress(run: RunRequest, userId: string | null): string {
  // Spreading a falsy value adds nothing, so an option that is unset, empty or false leaves no
  // parameter behind. The two mentions 'a' and 'b' become `mention_bots=a%2Cb`, while an empty
  // list is left out. `language` uses `||`, so an empty string also falls back to 'en'.
  const query = new URLSearchParams({
    conversation_id: run.conversationId,
    language: run.language || 'en',
    is_new_conversation: String(run.isNewConversation ?? false),
    ...(run.incognito && { incognito: 'true' }),
    ...RUN_CAPABILITIES,
    ...(appSiteOn() && SITE_CAPABILITIES),
    ...(userId && { user_id: userId }),
    ...(run.model && { model: sendModel(run.model) }),
    ...(run.reasoningEffort && { reasoning_effort: run.reasoningEffort }),
    ...(run.mentionBots?.length && { mention_bots: run.mentionBots.join(',') }),
    ...(run.surfaceKind && { surface_kind: run.surfaceKind }),
    ...(run.continueReply && { continue_reply: 'true' }),
  });
  return `${apiRoot()}/session/run?${query}`;
}

export function runHeaders(accessToken: string): Record<string, string> {
  const timezone = clientTimezone();
  return {
    'Content-Type': 'application/json',
    Accept: 'text/event-stream',
    Authorization: `Bearer ${accessToken}`,
    ...(timezone && { 'X-Timezone': timezone }),
  };
}

/**
 * Returns an empty string without attachments, so that the text travels in `message` alone. With
 * one attachment, the message 'Hi' gives a JSON array of 'Hi' and the block, and a message of only
 * spaces gives an array with just the block.
 */
function contentOf({ message, messageContent = [] }: RunRequest): string {
  if (!messageContent.length) return '';
  // The URLs of uploaded files contain the sender's token, which `keptApiUrls` removes.
  return JSON.stringify([...(message.trim() ? [message] : []), ...messageContent], keptApiUrls);
}

/**
 * The fallbacks to '' keep each key in the body, because JSON.stringify would drop a key whose
 * value is undefined. `clientMsgId` has to stay the same when a message is sent again, so it is
 * passed in and not created here.
 */
export const runBody = (run: RunRequest, clientMsgId: string) =>
  JSON.stringify({
    message: run.message,
    message_content: contentOf(run),
    client_msg_id: clientMsgId,
    api_definitions: [],
    selected_file_ids: [],
    project_file_ids: [],
    selected_file_name_map: {},
    project_instructions: '',
    scenario_intent: run.scenarioIntent ?? '',
    mention_connectors: run.mentionConnectors?.join(',') ?? '',
    mention_bots: run.mentionBots?.join(',') ?? '',
    skill_id: run.skillId ?? '',
    local_device: run.localDevice ?? '',
    control_device_id: run.controlDeviceId ?? '',
  });
