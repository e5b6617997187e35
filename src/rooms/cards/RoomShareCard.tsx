/*
 * Draws the card of a shared app, file, chat or invitation and decides what a tap on it does. The
 * kind is settled first, then the texts, and then the open action, which reuses the title from the
 * texts so that the opened page is named like the card. A share that can't be opened gets no
 * action, which makes `RoomCard` draw it without a button.
 */
import { api } from '@/api/api';
import type { RoomShare } from '@/api/records/room';
import { openChatById } from '@/chat/requests/chatRoutes';
import { noteGuestChat } from '@/conversations/threads/goneChats';
import { fileKindGlyph } from '@/files/cards/fileCardNames';
import { useWorkIcon } from '@/files/icons/workIcons';
import { useUiLanguage } from '@/i18n/translation';
import { openApp } from '@/render/cards/openApp';
import { WorkTile } from '@/render/cards/WorkTile';
import { openShareViewer } from '@/render/links/openShareViewer';
import { shareViewerToken } from '@/render/links/shareViewerLinks';
import { shareViewerT } from '@/sharing/texts/shareTexts';
import { isShareAvailable, type ShareKind, shareExtension, shareKindOf, shareTexts } from './cardTexts';
import { RoomCard } from './RoomCard';

type RoomShareCardProps = { share: RoomShare; mine: boolean; onLongPress?: () => void };

/**
 * A kind that `shareKindOf` doesn't know gives null, and nothing is drawn. The check sits outside
 * `Card`, so the hooks there run for known kinds only.
 */
export function RoomShareCard({ share, ...props }: RoomShareCardProps) {
  const kind = shareKindOf(share);
  return kind && <Card share={share} kind={kind} {...props} />;
}

const GLYPHS = { app: 'browsers-outline', chat: 'chatbubble-outline', member: 'people-outline' } as const;

function Card({ share, kind, mine, onLongPress }: RoomShareCardProps & { kind: ShareKind }) {
  const copy = shareViewerT(useUiLanguage());
  // `app_id` wins over `resource_id`, and a blank one counts as missing: "  " and " 7 " give "7".
  // Other kinds get an empty id, because the icon hook below has to run on every render.
  const appId = kind === 'app' ? share.app_id?.trim() || share.resource_id?.trim() || '' : '';
  const workIcon = useWorkIcon('app', appId);
  const icon_url = share.icon_url?.trim();
  const texts = shareTexts(share, kind, { mine, copy });
  const open = openActionOf(share, kind, { mine, appId, title: texts.title });
  return (
    <RoomCard
      {...texts}
      tile={
        <WorkTile
          icon={icon_url ? { icon_url, icon_bg: share.icon_bg } : workIcon}
          glyph={kind === 'file' ? fileKindGlyph(shareExtension(share)) : GLYPHS[kind]}
        />
      }
      openAction={open && { label: copy.open, onPress: open }}
      onLongPress={onLongPress}
    />
  );
}

function openActionOf(
  share: RoomShare,
  kind: ShareKind,
  { mine, appId, title }: { mine: boolean; appId: string; title: string },
): (() => void) | undefined {
  // The same check adds the "gone" text in `shareTexts`, so an app, file or chat without an action
  // also says why.
  if (!isShareAvailable(share, kind)) return undefined;
  if (kind === 'member')
    return () => {
      // Can't be empty here, since `isShareAvailable` has already required a trimmed id for this
      // kind.
      const id = share.resource_id?.trim() ?? '';
      // Who has left the chat is told so, instead of that the chat no longer exists.
      if (!mine) noteGuestChat(id, true);
      openChatById(id);
    };
  // Only files and chats get this far, and for both the check above has made sure that the token
  // isn't empty.
  if (kind !== 'app') return () => openShareViewer(kind, shareViewerToken(share), title);
  return () => {
    // The app page lets the user edit any app that is opened with its id, so a friend's app is opened without
    // its id, and `openApp` can't mark it as opened.
    if (!mine && appId) api.markWorkOpened('app', appId);
    openApp({ url: share.url?.trim() ?? '', title, id: mine ? appId : '' });
  };
}
