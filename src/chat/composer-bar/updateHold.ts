import type { OpenChat } from '@/chat/openChat';
import { holdUpdate, registerUpdateDraft } from '@/update/calm/holds';

/** While a reply runs, or more than a text stands in the composer, the app doesn't switch to a new version. */
export function holdAppUpdate(chat: OpenChat): () => void {
  const id = chat.conversationId.get();
  const key = `chat:${id}`;
  const chips = [chat.scenarioChip, chat.skillChip];
  const lists = [chat.pickedFiles, chat.mentionChips, chat.mentionBots];
  const flags = [chat.liveReply, chat.processingFiles];
  const look = () => {
    const isBusy =
      flags.some((flag) => flag.get()) ||
      chat.takePhase.get() !== 'idle' ||
      lists.some((list) => list.get().length > 0) ||
      chips.some((chip) => chip.get() !== null);
    holdUpdate(key, isBusy);
  };
  look();
  const stops = [...flags, ...lists, ...chips, chat.takePhase].map((value) => value.subscribe(look));
  const unregister = registerUpdateDraft(
    key,
    () => ({ chat: id, text: chat.composerText.get() }),
    () => chat.composerInput,
  );
  return () => {
    for (const stop of stops) stop();
    unregister();
    holdUpdate(key, false);
  };
}
