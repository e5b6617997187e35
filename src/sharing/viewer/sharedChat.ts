/*
 * Opens the attachments of a chat that was shared by a link. A chosen attachment, or a link in the
 * text that leads to one, is downloaded through the share viewer and handed to the page's file
 * viewer. A video isn't downloaded here: it gets its address and the headers of the current view.
 * Links and videos are only matched while the chat is shown. A failure goes to the share viewer
 * first, since it may mean that the whole share is refused.
 */
import { sharedConversationFileUrl } from '@/api/addresses/shareAddresses';
import { api } from '@/api/api';
import type { SharedConversation } from '@/api/endpoints/people/sharing';
import { url } from '@/api/origins/apiAddress';
import type { ViewerItem } from '@/files/viewerItem';
import { createStore } from '@/lib/store';
import type { VideoSource } from '@/platform/video/videoPlayerTypes';
import { attachmentWithId, type SharedAttachment, sharedFileId } from './sharedChatText';
import type { ShareRequests } from './shareViewer';
import type { OpenedShare } from './useShareViewer';

export const sharedChatRequests: ShareRequests<SharedConversation> = {
  read: (token, unlockToken) => api.getSharedConversation(token, unlockToken),
  unlock: (token, password) => api.unlockSharedConversation(token, password),
  // The slash at the end matters: the viewer checks downloads by this beginning, and without it
  // the token "abc" would also match the addresses of "abcd".
  address: (token) => url(`/share/conversation/${token}/`),
};

type Surroundings = { showFile: (item: ViewerItem) => void; showFailure: () => void };

export function createSharedChat(
  { viewer, isInFront }: Pick<OpenedShare<SharedConversation>, 'viewer' | 'isInFront'>,
  surroundings: () => Surroundings,
) {
  const openingId = createStore<string | null>(null);
  const addressOf = ({ id }: SharedAttachment) => sharedConversationFileUrl(viewer.token, id);

  async function open(attachment: SharedAttachment) {
    // A second tap during a download is ignored, not queued. Nothing is awaited between this check
    // and the next line, so two taps can't both pass.
    if (openingId.get() !== null) return;
    openingId.set(attachment.id);
    const name = attachment.name || 'file';
    try {
      // Stored under the id, not the name, because two attachments can have the same name.
      const uri = await viewer.downloadOnce(attachment.id, { address: addressOf(attachment), name });
      const mime = attachment.mime_type || undefined;
      if (isInFront()) surroundings().showFile({ uri, name, mime });
    } catch (failure) {
      // `showRefusal` also returns false once the viewer is closed, so `isClosed` is asked too.
      // Otherwise a message would appear after the user has left.
      if (!viewer.showRefusal(failure) && !viewer.isClosed()) surroundings().showFailure();
    } finally {
      openingId.set(null);
    }
  }

  function attachmentAt(address: string): SharedAttachment | undefined {
    const view = viewer.view.get();
    // The address only supplies the id, in lower case as `attachmentWithId` expects. The download
    // address is built again from this share's token.
    const id = sharedFileId(address);
    return view.status === 'shown' && id ? attachmentWithId(view.item, id) : undefined;
  }

  return {
    viewer,
    openingId,
    addressOf,
    open,
    // True means that the link belongs to an attachment, not that it has opened: `open` goes on by
    // itself and reports its own failures.
    openLink(address: string): boolean {
      const attachment = attachmentAt(address);
      if (attachment) void open(attachment);
      return attachment !== undefined;
    },
    videoSourceOf(address: string): VideoSource | null {
      const attachment = attachmentAt(address);
      const view = viewer.view.get();
      if (!attachment || view.status !== 'shown') return null;
      // These headers are a copy from this moment. After `renewHeaders`, the source must be asked
      // for again.
      return { uri: addressOf(attachment), headers: { ...view.headers } };
    },
  };
}

export type SharedChat = ReturnType<typeof createSharedChat>;
