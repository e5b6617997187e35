import type { Fields } from '../core/http';
import { seededChats } from './seeds/seededChats';

export type Bot = { id: string; name: string; color: string; shape?: string; expression?: string };

export type ToolStep = {
  id: string;
  name: string;
  status: 'running' | 'completed' | 'error' | 'cancelled';
  input?: unknown;
  output?: unknown;
  /** Where in the reply's text the step belongs. */
  text_offset?: number;
  parent_id?: string;
  progress?: string;
  /** What an agent or a workflow tells of its course. */
  state?: Fields;
};

export type Rating = { accountId: string; rating: 'up' | 'down' };

export type Message = {
  id: string;
  db_id: string;
  is_user: boolean;
  content: string | readonly unknown[];
  timestamp: string;
  ratings?: Rating[];
  tool_results?: ToolStep[];
  metadata: Fields;
  additional_kwargs: Fields;
};

/** Somebody who was let into the chat of another account. */
export type Member = {
  accountId: string;
  role: 'viewer' | 'member';
  history: 'all' | 'new';
  joinedAt: string;
  pinned: boolean;
  unread: number;
};

export type Conversation = {
  id: string;
  ownerId: string;
  /** "ai" is the one main conversation of an account. */
  kind: 'ai' | 'chat' | 'bot' | 'bot_dm' | 'bot_group';
  title: string;
  titledByHand: boolean;
  createdAt: string;
  lastAt: string;
  pinned: boolean;
  projectId: string | null;
  model: string | null;
  effort: string | null;
  unread: number;
  firstUnread: string | null;
  members: Member[];
  messages: Message[];
  /** When an incognito chat was last heard of; it is dropped when it falls silent. */
  incognitoAliveAt?: number;
  /** The file, page or run that the chat is about. */
  context?: { kind: string; resourceId: string | null };
  appId?: string;
  bot?: Bot;
  bots?: Bot[];
  routine?: { task_id: string; title: string };
  official?: boolean;
  /** It comes from another service. */
  imported?: boolean;
  /** Messages of a bot that its owner has marked as done. */
  acknowledged?: string[];
};

export type ChatsState = {
  conversations: Conversation[];
  /** Stored messages so far, of all conversations. */
  storedMessages: number;
};

export const seedChats = (): ChatsState => seededChats();
