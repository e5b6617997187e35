import { flag, list, number, type Read, record, text } from '@/lib/readers';
import { normalizeSteers } from '../transcript/steerPoints';
import { toolRow } from '../transcript/toolRows';
import { planItem } from '../turns/streamEvents';

/** What has come of one reply, apart from its text. */
export const replyContent = {
  assistantMessageId: text,
  steers: normalizeSteers,
  thinkingContent: text,
  thinkingTruncated: flag,
  /** Seconds. */
  thinkingDuration: number,
  thinkingActive: flag,
  plan: list(planItem),
  modelStatus: text,
  compacting: flag,
  toolCalls: list(toolRow),
  /** The newest step that is nested in no other and still runs. */
  currentTool: toolRow,
};
const reader = record({}, replyContent);
export type ReplyContent = Read<typeof reader> & { readonly partialText: string };

/** The model neither thinks nor prepares anything. */
export const AT_REST = { thinkingActive: false, modelStatus: null, compacting: false } as const;

/** Takes the place of a whole reply: nothing of an earlier one stays. */
export const EMPTY_REPLY: { readonly [Name in keyof Required<ReplyContent>]: ReplyContent[Name] } = {
  ...AT_REST,
  assistantMessageId: undefined,
  partialText: '',
  steers: undefined,
  thinkingContent: undefined,
  thinkingTruncated: undefined,
  thinkingDuration: undefined,
  plan: undefined,
  toolCalls: undefined,
  currentTool: undefined,
};
