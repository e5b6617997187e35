import type { TextInput } from 'react-native';
import type { OutboxRow } from '@/cache/outbox/outboxRow';
import type { ReplyQuote } from '@/chat/messageMarkup';
import type { AtMenuKeys } from '@/composer/at-menu/useAtMenuKeys';
import type { ComposerDraft } from '@/composer/input/composerDrafts';
import { COMPOSER_MIN_HEIGHT } from '@/composer/input/composerHeight';
import { nextId } from '@/conversations/transcript/localIds';
import { createStore } from '@/lib/store';

export type MiniAppReference = NonNullable<OutboxRow['pendingApp']>;
export type ConnectorChip = OutboxRow['mentionChips'][number];
export type SkillChip = NonNullable<OutboxRow['skill']>;
export type BotChip = OutboxRow['mentionBots'][number];

/** What stands in the composer. It stays when a new chat gets its conversation. */
export const composerState = (draft: ComposerDraft | null) => ({
  composerText: createStore(draft?.text ?? ''),
  /** The id of the message that is being written. */
  nextMessageId: nextId('u'),
  composerInput: null as TextInput | null,
  composerHeight: createStore(COMPOSER_MIN_HEIGHT),
  /** Null: at the end of the text. */
  composerCaret: createStore<number | null>(null),
  /** While the @-menu is open, it gets the keys of the input first. */
  atMenuKeys: undefined as AtMenuKeys['onKeyPress'],
  /** The text that was sent last: some keyboards put it in once more. */
  sentEcho: null as { text: string; at: number } | null,

  /** Each step lets go of the text that is selected in the messages. */
  selectionClearToken: createStore(0),

  replyQuote: createStore<ReplyQuote | null>(null),
  pendingApp: createStore<MiniAppReference | null>(null),
  scenarioChip: createStore(draft?.scenario ?? null),
  mentionChips: createStore<readonly ConnectorChip[]>([]),
  mentionBots: createStore<readonly BotChip[]>([]),
  skillChip: createStore<SkillChip | null>(null),

  fullEditorOpen: createStore(false),
  addSheetOpen: createStore(false),
  skillsPickerOpen: createStore(false),
  connectorsPickerOpen: createStore(false),
});
