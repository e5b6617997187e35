import { useQuery } from '@tanstack/react-query';
import type { Person } from '@/api/records/people';
import { nameAmongThreads } from '@/api/records/threads';
import type { ThreadsPage } from './threadRecords';
import { threadsQuery } from './threadsQuery';

/** Lists of people call the id of one `id`, those of chats `user_id`. */
type Somebody = Partial<Person> & { readonly id?: string | null };

/** What somebody is called, apart from friends of the user and others who are called alike. */
export function useNameApart(person: Somebody | null | undefined): string {
  const select = (page: ThreadsPage) =>
    nameAmongThreads(page, { ...person, user_id: person?.user_id ?? person?.id ?? '' });
  return useQuery({ ...threadsQuery, enabled: false, select }).data ?? person?.name ?? '';
}
