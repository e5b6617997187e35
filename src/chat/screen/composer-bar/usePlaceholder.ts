/*
 * Chooses the hint in the empty text field: a call in this chat comes first, then a bot's name,
 * then the scenario if asked for, and last the general text.
 */
import { useChat } from '@/chat/state/ChatContext';
import { isBotChat } from '@/chat/state/conversationKind';
import { useCallPlace } from '@/chat/voice/callPlace';
import { scenarioCopy } from '@/composer/at-menu/scenarioModes';
import { useTranslation, useUiLanguage } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { VOICE_COPY } from '@/voice/call/voiceCopy';

/** `withScenario`: names what the chosen scenario makes, for instance a picture. */
export function usePlaceholder({ withScenario = false } = {}): string {
  const chat = useChat();
  const { t } = useTranslation();
  const language = useUiLanguage();
  const scenario = chat.draft.use((draft) => draft.scenario);
  const botName = chat.record.use((record) =>
    record && isBotChat(record) ? (record.bot?.name ?? record.title ?? '') : null,
  );
  const copy = useCopy(VOICE_COPY);
  const isInCall = useCallPlace(chat) === 'here';
  if (isInCall) return copy.typePlaceholder;
  // Null means this is no bot chat. A bot without a name gives an empty hint, not a sentence with
  // a gap.
  if (botName !== null) return botName && t('botInbox.ask', { name: botName });
  return (withScenario && scenarioCopy(scenario, language)?.placeholder) || t('chat.inputPlaceholder');
}
