import { mediaUrl } from '@/api/addresses/mediaAddresses';
import { cacheChatImage } from '@/cache/media/chatImages';
import type { OpenChat } from '@/chat/openChat';
import { replyEvent } from '@/conversations/feed/events/chatEvents';
import { record, text } from '@/lib/readers';

const madePicture = record({ status: text, download_link: text });

function readOutput(output: unknown): unknown {
  if (typeof output !== 'string') return output;
  try {
    return JSON.parse(output);
  } catch {
    return null;
  }
}

/** A picture that a reply has made is at hand when the reply comes to show it. */
export const preloadGeneratedImages = (chat: OpenChat): (() => void) =>
  replyEvent.subscribe((id, event) => {
    if (id !== chat.conversationId.get() || event.type !== 'tool_end' || event.name !== 'generate_image')
      return;
    const made = madePicture(readOutput(event.output));
    if (made?.status === 'success') cacheChatImage(mediaUrl(made.download_link)).catch(() => {});
  });
