import { useEffect } from 'react';
import { parseJson } from '@/lib/parseJson';
import { id, list, type Read, record, text } from '@/lib/readers';
import { createStore } from '@/lib/store';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

const MOST = 12;

/** Contains the names, because the skill may have disappeared from the user's list. */
const recentSkill = record({ id }, { slug: text, name_zh: text, name_en: text, icon: text });
type RecentSkill = Read<typeof recentSkill>;

export type RecentPicks = { readonly connectors: readonly string[]; readonly skills: readonly RecentSkill[] };

const stored = record({}, { connectors: list(id), skills: list(recentSkill) });

const NONE: RecentPicks = { connectors: [], skills: [] };

const known = createStore<ReadonlyMap<string, RecentPicks>>(new Map());
/**
 * Users whose stored choices are loaded. For other users nothing is written yet, because that would overwrite
 * their stored choices.
 */
const complete = new Set<string>();
const reading = new Map<string, Promise<void>>();

const setPicks = (userId: string, picks: RecentPicks) => known.set(new Map(known.get()).set(userId, picks));

const keyOf = (userId: string) => `qel_composer_recent_v1:${userId}`;

const firstOfEach = <T>(items: readonly T[], idOf: (item: T) => string) =>
  items.filter((item, place) => items.findIndex((one) => idOf(one) === idOf(item)) === place).slice(0, MOST);

const joined = (newer: RecentPicks, older: RecentPicks): RecentPicks => ({
  connectors: firstOfEach([...newer.connectors, ...older.connectors], (one) => one),
  skills: firstOfEach([...newer.skills, ...older.skills], (one) => one.id),
});

function fromText(json: string | null): RecentPicks {
  const { connectors, skills } = stored(parseJson(json ?? '')) ?? {};
  return joined(NONE, { connectors: connectors ?? [], skills: skills ?? [] });
}

const write = (userId: string) =>
  void keyValueStorage.setItem(keyOf(userId), JSON.stringify(peekRecentPicks(userId))).catch(() => {});

async function read(userId: string) {
  try {
    const older = fromText(await keyValueStorage.getItem(keyOf(userId)));
    const newer = peekRecentPicks(userId);
    setPicks(userId, joined(newer, older));
    complete.add(userId);
    if (newer !== NONE) write(userId);
  } catch {
  } finally {
    reading.delete(userId);
  }
}

/** Returns only what is already loaded. */
export const peekRecentPicks = (userId: string | null | undefined): RecentPicks =>
  known.get().get(userId ?? '') ?? NONE;

export async function loadRecentPicks(userId: string | null | undefined): Promise<RecentPicks> {
  if (userId && !complete.has(userId)) {
    const run = reading.get(userId) ?? read(userId);
    reading.set(userId, run);
    await run;
  }
  return peekRecentPicks(userId);
}

export function useRecentPicks(userId: string | null | undefined): RecentPicks {
  useEffect(() => void loadRecentPicks(userId), [userId]);
  return known.use((all) => all.get(userId ?? '') ?? NONE);
}

function note(userId: string | null | undefined, latest: RecentPicks): RecentPicks {
  if (!userId) return NONE;
  setPicks(userId, joined(latest, peekRecentPicks(userId)));
  if (complete.has(userId)) write(userId);
  else void loadRecentPicks(userId);
  return peekRecentPicks(userId);
}

export const recordRecentConnector = (
  userId: string | null | undefined,
  connectorId: string,
): RecentPicks => {
  const picked = connectorId.trim();
  return picked ? note(userId, { connectors: [picked], skills: [] }) : peekRecentPicks(userId);
};

type PickedSkill = {
  readonly id: string;
  readonly slug?: string | null;
  readonly name?: string | null;
  readonly name_zh?: string | null;
  readonly name_en?: string | null;
  readonly icon?: string | null;
};

export function recordRecentSkill(userId: string | null | undefined, skill: PickedSkill): RecentPicks {
  const picked = skill.id.trim();
  if (!picked) return peekRecentPicks(userId);
  const { slug, name, name_zh, name_en, icon } = skill;
  const entry: RecentSkill = {
    id: picked,
    slug: slug ?? '',
    name_zh: name_zh || name || '',
    name_en: name_en || name || '',
    icon: icon ?? '',
  };
  return note(userId, { connectors: [], skills: [entry] });
}
