/*
 * Puts a waiting model or effort change to the user before it takes effect. The request arrives
 * through `chat.pendingSwitch`; dismissing the sheet clears it, and agreeing calls
 * confirmModelSwitch with the remembered target and the checkbox value.
 */
import { useEffect, useRef, useState } from 'react';
import { SWITCH_COPY } from '@/chat/model-and-computer/switchCopy';
import { confirmModelSwitch } from '@/chat/model-and-computer/switchRules';
import { useChat } from '@/chat/state/ChatContext';
import { MODEL_PICKER_COPY } from '@/composer/model-picker/modelPickerCopy';
import { type ChatSelection, chatEffort, chatModel, modelMenuName } from '@/conversations/models/chatModels';
import { copyLang, type UiLanguage } from '@/i18n/languages';
import { useUiLanguage } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';

/**
 * One sheet serves both kinds of switch, so the caller says which name is meant.
 */
function nameOf({ model, effort }: ChatSelection, ofEffort: boolean, language: UiLanguage): string {
  return ofEffort
    ? MODEL_PICKER_COPY[copyLang(language)].efforts[chatEffort(effort, model)]
    : modelMenuName(chatModel(model), language);
}

export function SwitchConfirmation() {
  const chat = useChat();
  const copy = useCopy(SWITCH_COPY);
  const language = useUiLanguage();
  const current = chat.selection.use();
  const pending = chat.pendingSwitch.use();
  const [isFinal, setFinal] = useState(false);
  // Clears the checkbox once no question is pending, so each new one starts unticked.
  useEffect(() => {
    if (!pending) setFinal(false);
  }, [pending]);
  // Remembers the last question, because `pending` is already null while the closing sheet is
  // still on screen.
  const asked = useRef({ from: current, to: pending });
  if (pending) asked.current = { from: current, to: pending };
  const { from, to } = asked.current;
  if (!to) return null;

  // The kind of switch is read from the remembered target, so title, message and button agree
  // until the sheet is gone.
  const question = to.effortSwitch ? copy.effort : copy.model;
  return (
    <ConfirmSheet
      visible={pending !== null}
      destructive={false}
      title={question.title}
      message={question.message(
        nameOf(from, to.effortSwitch, language),
        nameOf(to, to.effortSwitch, language),
      )}
      check={{
        label: copy.ack,
        checked: isFinal,
        onChange: setFinal,
      }}
      confirmLabel={question.confirm}
      onClose={() => chat.pendingSwitch.set(null)}
      onConfirm={() => confirmModelSwitch(chat, to, isFinal)}
    />
  );
}
