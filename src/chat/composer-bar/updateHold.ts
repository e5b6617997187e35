import { isLive } from '@/chat/live/run';
import type { OpenChat } from '@/chat/openChat';
import { isProcessing } from '@/chat/sending/processingFiles';
import { isEmpty } from '@/composer/drafts/draft';
import { holdUpdate, registerUpdateDraft } from '@/update/calm/holds';

/** While a reply runs, or more than a text stands in the composer, the app doesn't switch to a new version. */
export function holdAppUpdate(chat: OpenChat): () => void {
  const id = chat.conversationId.get();
  const key = `chat:${id}`;
  const look = () => {
    const isBusy =
      isLive(chat) ||
      isProcessing(chat) ||
      chat.takePhase.get() !== 'idle' ||
      !isEmpty({ ...chat.draft.get(), text: '' });
    holdUpdate(key, isBusy);
  };
  look();
  const stops = [chat.run, chat.processingFiles, chat.draft, chat.takePhase].map((value) =>
    value.subscribe(look),
  );
  const unregister = registerUpdateDraft(
    key,
    () => ({ chat: id, text: chat.draft.get().text }),
    () => chat.composerInput,
  );
  return () => {
    for (const stop of stops) stop();
    unregister();
    holdUpdate(key, false);
  };
}
