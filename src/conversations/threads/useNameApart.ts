import { useQuery } from '@tanstack/react-query';
import type { Person } from '@/api/records/people';
import { nameAmongThreads } from '@/api/records/threads';
import type { ThreadsPage } from './threadRecords';
import { threadsQuery } from './threadsQuery';

/** What somebody is called, apart from friends of the user and others who are called alike. */
export function useNameApart(person: Person): string {
  const select = (page: ThreadsPage) => nameAmongThreads(page, person);
  return useQuery({ ...threadsQuery, enabled: false, select }).data ?? person.name ?? '';
}
