/*
 * Shows a small button for the relation to another user, and nothing for friends or oneself.
 */
import { useCommunityStrings } from '@/community/texts/communityStrings';
import { useRelationAction } from '@/people/useRelationAction';
import { PillButton } from '@/ui/controls/PillButton';

type BefriendButtonProps = { userId: string; name?: string | null; relation: string };

export function BefriendButton({ userId, name, relation: initialRelation }: BefriendButtonProps) {
  const { addFriend } = useCommunityStrings();
  // The prop is only the starting value. From here on the hook's `relation` counts, so the button
  // can disappear after a tap.
  const { relation, label, busy, ...button } = useRelationAction(userId, name, initialRelation);
  if (relation === 'self' || relation === 'friend') return null;
  return <PillButton small {...button} label={relation === 'none' ? addFriend : label} loading={busy} />;
}
