import { useEffect } from 'react';
import { parseJson } from '@/lib/parseJson';
import { id, list, type Read, record, text } from '@/lib/readers';
import { createStore } from '@/lib/store';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';

const MAX_PICKS = 12;

/** Includes the names, because the skill may have disappeared from the user's list. */
const recentSkill = record({ id }, { slug: text, name_zh: text, name_en: text, icon: text });
type RecentSkill = Read<typeof recentSkill>;

export type RecentPicks = { readonly connectors: readonly string[]; readonly skills: readonly RecentSkill[] };

const readStoredPicks = record({}, { connectors: list(id), skills: list(recentSkill) });

const NO_PICKS: RecentPicks = { connectors: [], skills: [] };

const picksByUser = createStore<ReadonlyMap<string, RecentPicks>>(new Map());
/**
 * Users whose stored choices are loaded. For other users nothing is written yet, because that would overwrite
 * their stored choices.
 */
const loadedUsers = new Set<string>();
const runningReads = new Map<string, Promise<void>>();

const setPicks = (userId: string, picks: RecentPicks) =>
  picksByUser.set(new Map(picksByUser.get()).set(userId, picks));

const keyOf = (userId: string) => `qel_composer_recent_v1:${userId}`;

const withoutRepeats = <T>(items: readonly T[], idOf: (item: T) => string) =>
  items
    .filter((item, index) => items.findIndex((other) => idOf(other) === idOf(item)) === index)
    .slice(0, MAX_PICKS);

const mergePicks = (newer: RecentPicks, older: RecentPicks): RecentPicks => ({
  connectors: withoutRepeats([...newer.connectors, ...older.connectors], (connector) => connector),
  skills: withoutRepeats([...newer.skills, ...older.skills], (skill) => skill.id),
});

function parsePicks(json: string | null): RecentPicks {
  const { connectors, skills } = readStoredPicks(parseJson(json ?? '')) ?? {};
  return mergePicks(NO_PICKS, { connectors: connectors ?? [], skills: skills ?? [] });
}

const savePicks = (userId: string) =>
  void keyValueStorage.setItem(keyOf(userId), JSON.stringify(peekRecentPicks(userId))).catch(() => {});

async function loadPicks(userId: string) {
  try {
    const older = parsePicks(await keyValueStorage.getItem(keyOf(userId)));
    const newer = peekRecentPicks(userId);
    setPicks(userId, mergePicks(newer, older));
    loadedUsers.add(userId);
    if (newer !== NO_PICKS) savePicks(userId);
  } catch {
    // Without stored choices, the menu shows its defaults.
  } finally {
    runningReads.delete(userId);
  }
}

/** Returns only what is already loaded. */
export const peekRecentPicks = (userId: string | null | undefined): RecentPicks =>
  picksByUser.get().get(userId ?? '') ?? NO_PICKS;

export async function loadRecentPicks(userId: string | null | undefined): Promise<RecentPicks> {
  if (userId && !loadedUsers.has(userId)) {
    const run = runningReads.get(userId) ?? loadPicks(userId);
    runningReads.set(userId, run);
    await run;
  }
  return peekRecentPicks(userId);
}

export function useRecentPicks(userId: string | null | undefined): RecentPicks {
  useEffect(() => void loadRecentPicks(userId), [userId]);
  return picksByUser.use((all) => all.get(userId ?? '') ?? NO_PICKS);
}

function addPicks(userId: string | null | undefined, latest: RecentPicks): RecentPicks {
  if (!userId) return NO_PICKS;
  setPicks(userId, mergePicks(latest, peekRecentPicks(userId)));
  if (loadedUsers.has(userId)) savePicks(userId);
  else void loadRecentPicks(userId);
  return peekRecentPicks(userId);
}

export const recordRecentConnector = (
  userId: string | null | undefined,
  connectorId: string,
): RecentPicks => {
  const picked = connectorId.trim();
  return picked ? addPicks(userId, { connectors: [picked], skills: [] }) : peekRecentPicks(userId);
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
  return addPicks(userId, { connectors: [], skills: [entry] });
}
