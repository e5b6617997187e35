/*
 * Keeps the record of each account's cloud computer and reports its condition. The sites with a
 * sign-in are stored in the state, while everything about the running browser is asked from the
 * browser service at the time of the report. That report also looks through running turns and
 * stored chats to name the conversation that occupies the computer.
 */
import type { Account } from '../account/state';
import { SLEEPS_AFTER_MS } from '../cloud-browser/cloudBrowser';
import { isRecord } from '../core/http';
import type { Service } from '../core/service';
import { serverTime } from '../core/time';
import type { State } from '../features';
import type { CloudComputer } from './state';

/**
 * Adds an empty record on first use, so even a mere report may write to the state. The result is
 * the stored object itself: callers change it by assigning to sites.
 */
function cloudOf({ computers }: State, accountId: string): CloudComputer {
  const known = computers.clouds.find((one) => one.accountId === accountId);
  if (known) return known;
  const cloud = { accountId, sites: [] };
  computers.clouds.push(cloud);
  return cloud;
}

export function resetCloud({ state, files, browsers }: Service, { id }: Account) {
  cloudOf(state, id).sites = [];
  browsers.of(id).restart();
  files.clearTemporary(id);
}

/** Notes that the cloud browser has used a sign-in at this site. */
export function keepSite(state: State, accountId: string, domain: string) {
  // A domain appears once at most. Using it again moves it to the end with a new time.
  const cloud = cloudOf(state, accountId);
  const others = cloud.sites.filter((site) => site.domain !== domain);
  cloud.sites = [...others, { domain, last_used: serverTime() }];
}

export function leaveSite(state: State, accountId: string, domain: string) {
  const cloud = cloudOf(state, accountId);
  cloud.sites = cloud.sites.filter((site) => site.domain !== domain);
}

type Steps = readonly { name: string; output?: unknown }[];

/**
 * The last browser step counts, because an earlier one may have waited for the user and been
 * continued since.
 */
const lastBrowserStep = (steps: Steps = []) => steps.findLast((step) => step.name === 'browser');

const waitsForUser = (steps?: Steps) => {
  const output = lastBrowserStep(steps)?.output;
  return isRecord(output) && output.status === 'waiting_user';
};

/**
 * Looks only at the last message of each chat; once another follows, the chat no longer counts as
 * waiting. Among several, the one latest in the list wins.
 */
const waitingChat = ({ chats }: State, accountId: string) =>
  chats.conversations.findLast(
    ({ ownerId, messages }) => ownerId === accountId && waitsForUser(messages.at(-1)?.tool_results),
  );

export function cloudRecord({ state, replies, files, browsers }: Service, { id }: Account) {
  const browser = browsers.of(id);
  const isAwake = browser.isAwake();
  // Turns are matched by the chat's owner, not by who asked, and count as soon as they contain a
  // browser call.
  const working = replies
    .all()
    .find((turn) => turn.conversation.ownerId === id && lastBrowserStep(turn.state.tool_calls));
  // The browser's page, and with it the request, doesn't survive a restart of the service.
  const needsUser = browser.state().handoff_pending === true;
  const waiting = needsUser ? waitingChat(state, id) : undefined;
  // A running turn takes precedence over a chat that waits for its user.
  const task = working?.conversation ?? waiting;
  const { url = '', tabs = [] } = browser.state();
  const { bytes, count } = files.computerUse(id);
  return {
    state: working ? 'working' : isAwake ? 'idle' : 'off',
    active: task ? { kind: 'assistant', bot: null, conversation_id: task.id } : null,
    interaction: { handoff_requested: needsUser },
    current_url: url,
    tabs,
    logged_in: cloudOf(state, id).sites,
    started_at: browser.startedAt(),
    storage: { bytes, partial: false, files: count },
    sleeps_after: SLEEPS_AFTER_MS / 1000,
  };
}
