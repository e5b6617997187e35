import { randomUUID } from 'node:crypto';
import { refuse } from '../core/http';
import { serverTime } from '../core/time';
import type { State } from '../features';
import type { Project } from '../projects/state';
import type { Memory, MemoryChoices, MemoryEntry } from './state';

export function choicesOf({ memory: state }: State, accountId: string): MemoryChoices {
  const known = state.choices.find((one) => one.accountId === accountId);
  if (known) return known;
  const choices = { accountId, enabled: true, sensitive: false, instructions: '' };
  state.choices.push(choices);
  return choices;
}

const find = ({ memory: state }: State, accountId: string, projectId: string | null) =>
  state.memories.find((one) => one.accountId === accountId && one.projectId === projectId);

function add({ memory: state }: State, accountId: string, projectId: string | null): Memory {
  const memory = { accountId, projectId, you: [], topics: [] };
  state.memories.push(memory);
  return memory;
}

/** Creates a project's own memory when it is first switched on, and keeps it from then on. */
export function keepProjectMemory(state: State, { id, accountId, memoryScope }: Project) {
  if (memoryScope === 'project' && !find(state, accountId, id)) add(state, accountId, id);
}

/** The memory for a project's chats, else the account's. */
export const memoryFor = (state: State, accountId: string, projectId?: string | null): Memory =>
  (projectId && find(state, accountId, projectId)) ||
  (find(state, accountId, null) ?? add(state, accountId, null));

export const findEntry = (memory: Memory, id: string): MemoryEntry =>
  [...memory.you, ...memory.topics].find((one) => one.id === id) ?? refuse(404, 'Memory not found');

export function forgetEntry(memory: Memory, id: string) {
  memory.you = memory.you.filter((one) => one.id !== id);
  memory.topics = memory.topics.filter((one) => one.id !== id);
}

/** Empties a memory; the account's includes those of its projects. */
export function resetMemory({ memory: state }: State, memory: Memory) {
  const all =
    memory.projectId === null ? state.memories.filter((one) => one.accountId === memory.accountId) : [memory];
  for (const one of all) {
    one.you = [];
    one.topics = [];
  }
}

const REMEMBER = [
  /^\s*remember\b(?:\s+that\b)?[\s,:]*(.+)/is,
  /^\s*[请請]?(?:记住|記住)[\s,:，：]*(.+)/s,
  /^(.+?)を覚えて/s,
  /^(.+?)(?:는\s*[걸것]을?|[을를])\s*기억해/s,
  /^\s*(?:recuerda|lembre(?:-se)?(?: de)?|ingat(?:lah)?|hãy nhớ)(?:\s+(?:que|bahwa|rằng))?[\s,:]+(.+)/is,
];

export const toRemember = (prompt: string): string | undefined =>
  REMEMBER.map((wish) => wish.exec(prompt)?.[1]?.trim()).find(Boolean);

/** Handles "Remember that …" in a chat. Returns whether something was saved. */
export function rememberFromChat(
  state: State,
  accountId: string,
  projectId: string | null,
  prompt: string,
): boolean {
  const text = toRemember(prompt);
  if (!text || !choicesOf(state, accountId).enabled) return false;
  const at = serverTime();
  memoryFor(state, accountId, projectId).topics.unshift({
    id: randomUUID(),
    title: '',
    text,
    createdAt: at,
    updatedAt: at,
  });
  return true;
}
