import type { Account } from '../account/state';
import { isRecord } from '../core/http';
import type { Service } from '../core/service';
import { serverTime } from '../core/time';
import type { State } from '../families';
import type { CloudComputer } from './state';

const SLEEPS_AFTER_SECONDS = 2 * 3600;

function cloudOf({ computers }: State, accountId: string): CloudComputer {
  const known = computers.clouds.find((one) => one.accountId === accountId);
  if (known) return known;
  const cloud = { accountId, isOff: true, startedAt: null, sites: [] };
  computers.clouds.push(cloud);
  return cloud;
}

/** A reply needs the cloud computer of an account. */
export function wakeCloud(state: State, accountId: string) {
  const cloud = cloudOf(state, accountId);
  if (!cloud.isOff) return;
  cloud.isOff = false;
  cloud.startedAt = serverTime();
}

export function resetCloud({ state, files }: Service, { id }: Account) {
  Object.assign(cloudOf(state, id), { isOff: true, startedAt: null, sites: [] });
  files.clearTemporary(id);
}

/** The cloud computer's browser has signed in to a site, or used that again. */
export function keepSite(state: State, accountId: string, domain: string) {
  const cloud = cloudOf(state, accountId);
  const others = cloud.sites.filter((site) => site.domain !== domain);
  cloud.sites = [...others, { domain, last_used: serverTime() }];
}

export function leaveSite(state: State, accountId: string, domain: string) {
  const cloud = cloudOf(state, accountId);
  cloud.sites = cloud.sites.filter((site) => site.domain !== domain);
}

const lastBrowserStep = (steps: readonly { name: string; output?: unknown }[] = []) =>
  steps.findLast((step) => step.name === 'browser');

/** The newest chat for which a page of the cloud computer waits for its user. */
const waitingChat = ({ chats }: State, accountId: string) =>
  chats.conversations.findLast(({ ownerId, messages }) => {
    if (ownerId !== accountId) return false;
    const output = lastBrowserStep(messages.at(-1)?.tool_results)?.output;
    return isRecord(output) && output.status === 'waiting_user';
  });

export function cloudRecord({ state, replies, files, browsers }: Service, { id }: Account) {
  const { isOff, startedAt, sites } = cloudOf(state, id);
  const working = replies
    .all()
    .find((turn) => turn.conversation.ownerId === id && lastBrowserStep(turn.state.tool_calls));
  const waiting = waitingChat(state, id);
  const task = working?.conversation ?? waiting;
  const { url = '', tabs = [] } = browsers.of(id).state();
  const { bytes, count } = files.computerUse(id);
  return {
    state: working ? 'working' : isOff ? 'off' : 'idle',
    active: task ? { kind: 'assistant', bot: null, conversation_id: task.id } : null,
    interaction: { handoff_requested: waiting !== undefined },
    current_url: isOff ? '' : url,
    tabs,
    logged_in: sites,
    started_at: startedAt,
    storage: { bytes, partial: false, files: count },
    sleeps_after: SLEEPS_AFTER_SECONDS,
  };
}
