import type { ConversationMembers, MemberRole } from '@/api/endpoints/people/chatMembers';

export type MemberRow = {
  readonly user_id: string;
  readonly name: string;
  readonly username?: string | null;
  readonly avatar: string | null;
  readonly role: MemberRole;
  /** "new": the member sees only messages that were written after they joined. */
  readonly history: 'all' | 'new';
};

/** The members without the owner; null if the answer doesn't contain them. */
export function memberRoster(answer: ConversationMembers | null | undefined): readonly MemberRow[] | null {
  return (
    answer?.members?.map(({ user_id, name, username, avatar, role, history }) => ({
      user_id,
      username,
      name: name ?? '',
      avatar: avatar ?? null,
      role: role ?? 'viewer',
      history: history ?? 'all',
    })) ?? null
  );
}
