/*
 * Turns what a room message carries into cards: a gift of credits, a gifted membership or a shared
 * item. The three fields are checked independently, so a message with two of them gets two cards
 * and one with none draws nothing. Gift cards take their texts from `cardTexts` and draw a
 * `RoomCard`, while shares go to `RoomShareCard`.
 */
import type { CreditGift, MembershipGift } from '@/api/records/room';
import { useTranslation, useUiLanguage } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { WorkTile } from '@/render/cards/WorkTile';
import type { RoomMessage } from '@/rooms/messages/roomRecords';
import { useRoom } from '@/rooms/RoomContext';
import { creditGiftTexts, membershipGiftTexts } from './cardTexts';
import { RoomCard } from './RoomCard';
import { RoomShareCard } from './RoomShareCard';

type GiftCardProps<Gift> = { gift: Gift; onLongPress?: () => void };

function CreditGiftCard({ gift, onLongPress }: GiftCardProps<CreditGift>) {
  const { t } = useTranslation();
  const texts = creditGiftTexts(gift, t, useUiLanguage());
  const { id: userId } = useRoom().user;
  // Just the recipient of a pending gift is asked to claim it. The sender, or anyone once the
  // status has changed, gets the quiet "view" label, but the tap leads to the same page.
  const isToClaim = gift.status === 'pending' && gift.recipient_id === userId;
  return (
    <RoomCard
      {...texts}
      tile={<WorkTile icon={null} glyph="gift-outline" />}
      openAction={{
        label: t(isToClaim ? 'gifts.claim' : 'gifts.view'),
        quiet: !isToClaim,
        onPress: () => pushPage({ pathname: '/gifts', params: { gift: gift.id } }),
      }}
      onLongPress={onLongPress}
    />
  );
}

/**
 * Passes no open action, so `RoomCard` picks the form that reacts to a long press but not to a
 * tap.
 */
function MembershipGiftCard({ gift, onLongPress }: GiftCardProps<MembershipGift>) {
  const { t } = useTranslation();
  const texts = membershipGiftTexts(gift, t, useUiLanguage());
  return (
    <RoomCard {...texts} tile={<WorkTile icon={null} glyph="diamond-outline" />} onLongPress={onLongPress} />
  );
}

export const RoomCards = ({ message, onLongPress }: { message: RoomMessage; onLongPress?: () => void }) => (
  <>
    {message.gift && <CreditGiftCard gift={message.gift} onLongPress={onLongPress} />}
    {message.membership && <MembershipGiftCard gift={message.membership} onLongPress={onLongPress} />}
    {message.share && (
      <RoomShareCard share={message.share} mine={message.mine ?? false} onLongPress={onLongPress} />
    )}
  </>
);
