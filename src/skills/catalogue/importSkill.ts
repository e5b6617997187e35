import type { QueryClient } from '@tanstack/react-query';
import { api } from '@/api/api';
import { TIMED_OUT } from '@/api/request/apiError';
import { isUnanswered, readFailure } from '@/lib/failure';
import { pause } from '@/lib/pause';
import { skillListQuery } from '@/skills/skillQueries';

const POLL_MS = 4000;
const MAX_POLLS = 15;

type ImportedSkills = { id: string; count: number };

/**
 * Imports skills from a link. A large import takes longer than the request may last, so its skills are then
 * looked for in the list. `isWanted` returns false once the user has closed the prompt.
 */
export async function importSkill(
  client: QueryClient,
  url: string,
  ownerId: string,
  isWanted: () => boolean,
): Promise<ImportedSkills> {
  const skillsBefore = client.getQueryData(skillListQuery(ownerId).queryKey)?.skills;
  try {
    const { id, imported } = await api.importSkill(url, { ownerId });
    return { id, count: imported ?? 1 };
  } catch (failure) {
    if (!skillsBefore || !isUnanswered(failure)) throw failure;
    const knownIds = new Set(skillsBefore.map(({ id }) => id));
    // Only after a timeout may the server still be importing. After other failures, one look is enough.
    const maxPolls = readFailure(failure).code === TIMED_OUT ? MAX_POLLS : 1;
    for (let poll = 0; poll < maxPolls && isWanted(); poll += 1) {
      if (poll) await pause(POLL_MS);
      const list = await api.listSkills({}, { ownerId }).catch(() => null);
      const importedSkills = list?.skills?.filter(({ id, mine }) => mine && !knownIds.has(id)) ?? [];
      const [first] = importedSkills;
      if (first) return { id: first.id, count: importedSkills.length };
    }
    throw failure;
  }
}
