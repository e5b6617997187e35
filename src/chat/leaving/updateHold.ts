import type { OpenChat } from '@/chat/openChat';
import { isIncognito } from '@/chat/outbox/chatOutbox';
import { isProcessing } from '@/chat/state/processingFiles';
import { isLive } from '@/chat/state/run';
import { isEmpty } from '@/composer/drafts/draft';
import { holdUpdate, registerUpdateDraft } from '@/update/calm/holds';

/** A new version of the app isn't started while that would interrupt or lose something. */
export function holdAppUpdate(chat: OpenChat): () => void {
  const id = chat.conversationId.get();
  const key = `chat:${id}`;
  const update = () => {
    const isBusy =
      isLive(chat) ||
      isProcessing(chat) ||
      chat.takePhase.get() !== 'idle' ||
      // The text is reported separately, by `registerUpdateDraft`.
      !isEmpty({ ...chat.draft.get(), text: '' }) ||
      // Drafts of incognito chats are never stored, so a reload would lose them.
      (isIncognito(chat) && !isEmpty(chat.draft.get()));
    holdUpdate(key, isBusy);
  };
  update();
  const { run, processingFiles, draft, takePhase, incognitoChosen, incognitoFlagged } = chat;
  const values = [run, processingFiles, draft, takePhase, incognitoChosen, incognitoFlagged];
  const stops = values.map((value) => value.subscribe(update));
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
