import type { Gift } from '@/api/endpoints/account/gifts';
import { personName } from '@/api/records/people';
import { useNameApart } from '@/conversations/threads/useNameApart';

/** Who gave a gift, or got it. It comes without user names: those of friends stand in the list of chats. */
export function useOtherOfGift(gift: Gift | undefined, isOwn: boolean): string {
  const [id, name] = isOwn
    ? [gift?.recipient_id, gift?.recipient_name]
    : [gift?.sender_id, gift?.sender_name];
  const apart = useNameApart({ id, name });
  return (apart === name ? personName({ id, name }) : apart) || '—';
}
