import { useCommunityStrings } from '@/community/texts/communityStrings';
import { useRelationAction } from '@/people/useRelationAction';
import { PillButton } from '@/ui/controls/PillButton';

type BefriendButtonProps = { userId: string; name?: string | null; relation: string };

export function BefriendButton({ userId, name, relation: given }: BefriendButtonProps) {
  const { addFriend } = useCommunityStrings();
  const { relation, label, busy, ...button } = useRelationAction(userId, name, given);
  if (relation === 'self' || relation === 'friend') return null;
  return <PillButton small {...button} label={relation === 'none' ? addFriend : label} loading={busy} />;
}
