import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import { TIMED_OUT } from '@/api/request/apiError';
import { isUnanswered, readFailure } from '@/lib/failure';
import { pause } from '@/lib/pause';
import { skillListQuery } from '@/skills/skillQueries';

const POLL_MS = 4000;
const MOST_POLLS = 15;

type ImportedSkills = { id: string; count: number };

/**
 * Imports skills from a link. A large import takes longer than the request may last, so its skills are then
 * looked for in the list.
 */
export async function importSkill(
  client: QueryClient,
  url: string,
  ownerId: string,
  isWanted: () => boolean,
): Promise<ImportedSkills> {
  const before = client.getQueryData(skillListQuery(ownerId).queryKey)?.skills;
  try {
    const { id, imported } = await api.importSkill(url, { ownerId });
    return { id, count: imported ?? 1 };
  } catch (failure) {
    if (!before || !isUnanswered(failure)) throw failure;
    const known = new Set(before.map(({ id }) => id));
    // Only after a timeout may the server still be importing. After other failures, one look is enough.
    const looks = readFailure(failure).code === TIMED_OUT ? MOST_POLLS : 1;
    for (let look = 0; look < looks && isWanted(); look += 1) {
      if (look) await pause(POLL_MS);
      const now = await api.listSkills({}, { ownerId }).catch(() => null);
      const brought = now?.skills?.filter(({ id, mine }) => mine && !known.has(id)) ?? [];
      const [first] = brought;
      if (first) return { id: first.id, count: brought.length };
    }
    throw failure;
  }
}
