import { chatImageUrl } from '@/api/addresses/mediaAddresses';
import { cacheChatImage } from '@/cache/media/chatImages';
import type { OpenChat } from '@/chat/openChat';
import { replyEvent } from '@/conversations/activity/chatEvents';
import { parseJson } from '@/lib/parseJson';
import { record, text } from '@/lib/readers';

const madePicture = record({ status: text, download_link: text });

/** Loads a picture as soon as the assistant has made it, before the reply shows it. */
export const preloadGeneratedImages = (chat: OpenChat): (() => void) =>
  replyEvent.subscribe((id, event) => {
    if (id !== chat.conversationId.get() || event.type !== 'tool_end' || event.name !== 'generate_image')
      return;
    const { output } = event;
    const made = madePicture(typeof output === 'string' ? parseJson(output) : output);
    if (made?.status === 'success') cacheChatImage(chatImageUrl(made.download_link)).catch(() => {});
  });
