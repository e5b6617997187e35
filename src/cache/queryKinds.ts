type Traits = {
  /** Large: removed from memory soon after the last screen that shows it is closed. */
  large?: true;
  /** Expensive for the server and rarely changed: not loaded again when the user returns to the app. */
  rarelyChanged?: true;
  /** Contains amounts of credits: loaded again when the unit of credits changes. */
  credits?: true;
  /** Part of the snapshot on the device, so that it appears at once after a start. */
  stored?: true;
  /** Small and needed by many screens: stays in memory even when Android runs short of it. */
  essential?: true;
};

/** The first element of each query key. */
const KINDS = {
  'account-identity': { stored: true, essential: true },
  'admin-usage-capabilities': {},
  'admin-user-brief': { credits: true },
  'app-analytics': { large: true },
  'app-gen-jobs': { stored: true },
  'app-revisions': {},
  'app-saves': { stored: true },
  'app-site': {},
  'approval-rules': {},
  'auto-cleanup': {},
  balance: { credits: true },
  'bot-acks': {},
  'bot-conversation': { stored: true },
  'bot-routine-suggestions': {},
  'bot-routines': {},
  bots: { stored: true, essential: true },
  // Logins, cards and form data for web pages are never stored.
  'browser-autofill': {},
  'browser-logins': {},
  'browser-request': {},
  'browser-teach': {},
  'build-revision': {},
  'calendar-notification-events': {},
  'chat-default-selection': { stored: true, essential: true },
  chart: { large: true },
  'chart-page': { large: true },
  'chat-model-prices': {},
  citation: { large: true },
  'citation-quote': { large: true },
  'cloud-action-mode': {},
  community: { large: true },
  computer: { large: true },
  'computer-handoff': {},
  'computer-folder': { large: true },
  'computer-search': { large: true },
  connector: { large: true },
  'connector-example': { large: true },
  connectors: { large: true },
  'conversation-computers': {},
  'conversation-files': {},
  'conversation-media': { large: true },
  'conversation-members': {},
  'credit-usage-history': { large: true, credits: true },
  deck: { large: true },
  'deck-templates': { rarelyChanged: true },
  'file-content': { large: true },
  'file-versions': {},
  friends: { stored: true, essential: true },
  gifts: {},
  'global-instructions': {},
  'history-import': { stored: true },
  'kb-all-files': { large: true },
  'local-devices': {},
  'main-conversation': { stored: true, essential: true },
  'map-provider': {},
  'member-computers': {},
  memory: { large: true },
  messages: { large: true, stored: true },
  'model-key-available': {},
  'model-keys': {},
  'my-voices': {},
  'my-apps': { stored: true },
  'own-profile': {},
  'phone-gate': { stored: true, essential: true },
  'platform-card': { large: true },
  project: { stored: true },
  projects: { rarelyChanged: true, stored: true, essential: true },
  'referral-overview': {},
  'reply-running': {},
  'retired-assistant': {},
  'running-app': {},
  'schedule-options': {},
  'schedule-runs': { large: true },
  'search-chats': { large: true },
  'shared-with-me': { stored: true },
  skill: { large: true },
  'skill-files': { large: true },
  skills: { large: true },
  'skills-category': { large: true },
  'skills-search': { large: true },
  'storage-usage': { large: true, rarelyChanged: true },
  threads: { stored: true, essential: true },
  'today-pulse': { stored: true },
  'today-schedules': { stored: true },
  'today-tasks-all': { stored: true },
  'video-avatars': {},
  'voice-call-config': {},
  'voice-call-voices': {},
  'work-docs': { stored: true },
  'workspace-files-flat': { stored: true },
} satisfies Record<string, Traits>;

export type QueryKind = keyof typeof KINDS;

declare module '@tanstack/react-query' {
  interface Register {
    queryKey: readonly [QueryKind, ...unknown[]];
  }
}

const traitsByKind = new Map<unknown, Traits>(Object.entries(KINDS));

/** `kind` may come from a stored snapshot of an older version. */
export const isKind = (kind: unknown, trait: keyof Traits): boolean =>
  traitsByKind.get(kind)?.[trait] === true;

export const kindsWithTrait = (trait: keyof Traits): QueryKind[] =>
  (Object.keys(KINDS) as QueryKind[]).filter((kind) => isKind(kind, trait));
