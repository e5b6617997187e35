type Traits = {
  /** Large: removed from memory soon after the last screen that shows it is closed. */
  heavy?: true;
  /** Expensive for the server and rarely changed: not loaded again when the user returns to the app. */
  calm?: true;
  credits?: true;
  stored?: true;
  /** Small and needed by many screens: stays in memory even when Android runs short of it. */
  core?: true;
};

const KINDS = {
  'account-identity': { stored: true, core: true },
  'admin-usage-capabilities': {},
  'admin-user-brief': { credits: true },
  'app-analytics': { heavy: true },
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
  bots: { stored: true, core: true },
  // Logins, cards and form data for web pages are never stored.
  'browser-autofill': {},
  'browser-logins': {},
  'browser-request': {},
  'browser-teach': {},
  'build-revision': {},
  'calendar-notification-events': {},
  'chat-default-selection': { stored: true, core: true },
  chart: { heavy: true },
  'chart-page': { heavy: true },
  'chat-model-prices': {},
  citation: { heavy: true },
  'citation-quote': { heavy: true },
  'cloud-action-mode': {},
  community: { heavy: true },
  computer: { heavy: true },
  'computer-handoff': {},
  'computer-folder': { heavy: true },
  'computer-search': { heavy: true },
  connector: { heavy: true },
  'connector-example': { heavy: true },
  connectors: { heavy: true },
  'conversation-computers': {},
  'conversation-files': {},
  'conversation-media': { heavy: true },
  'conversation-members': {},
  'credit-usage-history': { heavy: true, credits: true },
  deck: { heavy: true },
  'deck-templates': { calm: true },
  'file-content': { heavy: true },
  'file-versions': {},
  friends: { stored: true, core: true },
  gifts: {},
  'global-instructions': {},
  'history-import': { stored: true },
  'kb-all-files': { heavy: true },
  'local-devices': {},
  'main-conversation': { stored: true, core: true },
  'map-provider': {},
  'member-computers': {},
  memory: { heavy: true },
  messages: { heavy: true, stored: true },
  'model-key-available': {},
  'model-keys': {},
  'my-voices': {},
  'my-apps': { stored: true },
  'own-profile': {},
  'phone-gate': { stored: true, core: true },
  'platform-card': { heavy: true },
  project: { stored: true },
  projects: { calm: true, stored: true, core: true },
  'referral-overview': {},
  'reply-running': {},
  'retired-assistant': {},
  'running-app': {},
  'schedule-options': {},
  'schedule-runs': { heavy: true },
  'search-chats': { heavy: true },
  'shared-with-me': { stored: true },
  skill: { heavy: true },
  'skill-files': { heavy: true },
  skills: { heavy: true },
  'skills-category': { heavy: true },
  'skills-search': { heavy: true },
  'storage-usage': { heavy: true, calm: true },
  threads: { stored: true, core: true },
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

const table = new Map<unknown, Traits>(Object.entries(KINDS));

/** `kind` may come from a stored snapshot of an older version. */
export const isKind = (kind: unknown, trait: keyof Traits): boolean => table.get(kind)?.[trait] === true;

export const kindsThatAre = (trait: keyof Traits): QueryKind[] =>
  (Object.keys(KINDS) as QueryKind[]).filter((kind) => isKind(kind, trait));
