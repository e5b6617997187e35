import { api } from '@/api/api';
import { takeRequest } from '@/chat/handoff/stagedRequests';
import type { OpenChat } from '@/chat/openChat';
import { readyToSend } from '@/chat/sending/readyToSend';
import { send } from '@/chat/sending/send';
import { recordRecentConnector, recordRecentSkill } from '@/composer/at-menu/recentPicks';
import { connectorName, skillName } from '@/i18n/recordNames';
import { getUiLanguage, t } from '@/i18n/translation';
import { isOwnChat } from './chatIdentity';

/** The route takes a moment to forget them. */
const isNews = ({ handedInRef }: OpenChat, ...given: readonly (string | undefined)[]) => {
  const key = JSON.stringify(given);
  if (handedInRef.has(key)) return false;
  handedInRef.add(key);
  return true;
};

/** What the user has begun to write counts more. */
const fillComposer = ({ composerText }: OpenChat, text: string | undefined) => {
  if (text && !composerText.get().trim()) composerText.set(text);
};

function takeApp(chat: OpenChat) {
  const { improveAppId: id, improvePrefill, ...given } = chat.parameters.get();
  if (!id || !isNews(chat, 'app', id, improvePrefill)) return;
  chat.surroundings.setParameters({
    improveAppId: '',
    improveAppToken: '',
    improveAppTitle: '',
    improveAppUrl: '',
    improvePrefill: '',
  });
  chat.pendingApp.set({
    id,
    title: given.improveAppTitle ?? '',
    ...(given.improveAppToken && { token: given.improveAppToken }),
    ...(given.improveAppUrl && { url: given.improveAppUrl }),
  });
  fillComposer(chat, improvePrefill);
}

/** A text in a link is only a proposal: the user reads it, and sends it or not. */
function takeTexts(chat: OpenChat) {
  const { createPrefill, sendText } = chat.parameters.get();
  const text = createPrefill || sendText;
  if (!text || !isNews(chat, 'text', text)) return;
  chat.surroundings.setParameters({ createPrefill: '', sendText: '' });
  fillComposer(chat, text);
}

/** Another screen has left a request that goes out as soon as the chat is ready. */
function takeStagedRequest(chat: OpenChat) {
  const key = chat.parameters.get().sendNonce;
  if (!key || !readyToSend(chat)) return;
  chat.surroundings.setParameters({ sendNonce: '' });
  const text = takeRequest(key);
  if (!text) return;
  void send(chat, { text }).then((isSent) => {
    // Refused: nothing that somebody wrote gets lost.
    if (!isSent) fillComposer(chat, text);
  });
}

async function takeConnector(chat: OpenChat, id: string) {
  const { user, mentionChips } = chat;
  const found = await api.getSocialPlatform(id, { ownerId: user.id });
  if (!isOwnChat(chat) || mentionChips.get().some((chip) => chip.id === found.id)) return;
  const name = connectorName(found, getUiLanguage());
  const { color, mono } = found;
  mentionChips.set([
    ...mentionChips.get(),
    { id: found.id, name, color: color ?? undefined, mono: mono ?? undefined },
  ]);
  recordRecentConnector(user.id, found.id);
}

async function takeSkill(chat: OpenChat, id: string) {
  const found = await api.getSkill(id, { ownerId: chat.user.id });
  if (!isOwnChat(chat)) return;
  chat.skillChip.set({ id: found.id, name: skillName(found, getUiLanguage()), icon: found.icon });
  recordRecentSkill(chat.user.id, found);
}

function takeChips(chat: OpenChat) {
  const { createMention, createSkill } = chat.parameters.get();
  if (!createMention && !createSkill) return;
  if (!isNews(chat, 'chips', createMention, createSkill)) return;
  chat.surroundings.setParameters({ createMention: '', createSkill: '' });
  const orSay = (taken: Promise<void>) =>
    taken.catch(() => chat.surroundings.toast.show(t('common.loadFailed'), 'error'));
  if (createMention) void orSay(takeConnector(chat, createMention));
  if (createSkill) void orSay(takeSkill(chat, createSkill));
}

/** What other screens hand to the chat through its route: each once, and cleared from the route. */
export function takeHandIns(chat: OpenChat): () => void {
  const look = () => {
    takeApp(chat);
    takeTexts(chat);
    takeChips(chat);
    takeStagedRequest(chat);
  };
  look();
  const stops = [chat.parameters, chat.historyQuery].map((value) => value.subscribe(look));
  return () => {
    for (const stop of stops) stop();
  };
}
