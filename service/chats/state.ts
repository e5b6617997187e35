import type { Fields } from '../core/http';
import { seededChats } from './seeds/seededChats';

export type Bot = { id: string; name: string; color: string; shape?: string; expression?: string };

export type ToolStep = {
  id: string;
  name: string;
  status: 'running' | 'completed' | 'error' | 'cancelled';
  input?: unknown;
  output?: unknown;
  text_offset?: number;
  parent_id?: string;
  progress?: string;
  /** Progress of an agent or workflow. */
  state?: Fields;
};

type Rating = { accountId: string; rating: 'up' | 'down' };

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
  /** "ai" is the account's one main conversation. */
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
  /** Last sign of life of an incognito chat, which is deleted when it falls silent. */
  incognitoAliveAt?: number;
  /** The file, page or run that the chat is about. */
  context?: { kind: string; resourceId: string | null };
  appId?: string;
  bot?: Bot;
  bots?: Bot[];
  routine?: { task_id: string; title: string };
  official?: boolean;
  imported?: boolean;
  /** Ids of bot messages that the owner has marked as done. */
  acknowledged?: string[];
};

export type ChatsState = {
  conversations: Conversation[];
  /** Counts every message ever stored, to give each a `db_id`. */
  storedMessages: number;
};

export const seedChats = (): ChatsState => seededChats();
