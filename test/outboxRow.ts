import type { OutboxRow } from '@/cache/outbox/outboxRow';

export const outboxRow = (id: string, given: Partial<OutboxRow> = {}): OutboxRow => ({
  id,
  status: 'queued',
  text: `text of ${id}`,
  files: [],
  replyTo: null,
  pendingApp: null,
  scenario: null,
  mentionChips: [],
  mentionBots: [],
  skill: null,
  localDevice: null,
  selection: { model: 'x', effort: 'high' },
  ...given,
});
