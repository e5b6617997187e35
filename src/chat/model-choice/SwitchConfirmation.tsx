/*
 * Shows the question for a switch that waits in the chat's `pendingSwitch` store, where
 * `changeSelection` puts it. Closing the sheet clears the store and leaves the selection alone.
 * Confirming hands the switch and the state of the box to `confirmModelSwitch`, which clears the
 * store and applies the choice.
 */
import { useEffect, useRef, useState } from 'react';
import { useChat } from '@/chat/ChatContext';
import { MODEL_PICKER_COPY } from '@/composer/model-picker/modelPickerCopy';
import { type ChatSelection, chatEffort, chatModel, modelMenuName } from '@/conversations/models/chatModels';
import { type ContentLanguage, copyLang, type UiLanguage } from '@/i18n/languages';
import { useUiLanguage } from '@/i18n/translation';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { confirmModelSwitch } from './switchRules';

type Question = { title: string; message: (from: string, to: string) => string; confirm: string };
type Copy = { model: Question; effort: Question; ack: string };

/**
 * Shared by both questions in English, while in Chinese it serves the model question alone.
 */
const costs = {
  en: (from: string, to: string) =>
    `${from} → ${to}: the next message re-reads the chat, using more of your limit.`,
  'zh-CN': (from: string, to: string) => `${from} → ${to}：下一条消息会重读整段对话，更耗额度。`,
  'zh-TW': (from: string, to: string) => `${from} → ${to}：下一則訊息會重讀整段對話，更耗額度。`,
};

/**
 * The record type requires an entry for every content language, so leaving one out is a type
 * error.
 */
const switchCopy: Readonly<Record<ContentLanguage, Copy>> = {
  en: {
    model: { title: 'Switch model?', message: costs.en, confirm: 'Switch model' },
    effort: { title: 'Change effort?', message: costs.en, confirm: 'Change effort' },
    ack: "Don't ask again",
  },
  'zh-CN': {
    model: { title: '切换模型？', message: costs['zh-CN'], confirm: '切换模型' },
    effort: {
      title: '更改推理强度？',
      // Puts the effort names in quotation marks, which the shared text doesn't do.
      message: (from, to) => `「${from}」→「${to}」：下一条消息会重读整段对话，更耗额度。`,
      confirm: '更改强度',
    },
    ack: '不再询问',
  },
  'zh-TW': {
    model: { title: '切換模型？', message: costs['zh-TW'], confirm: '切換模型' },
    effort: {
      title: '變更推理強度？',
      message: (from, to) => `「${from}」→「${to}」：下一則訊息會重讀整段對話，更耗額度。`,
      confirm: '變更強度',
    },
    ack: '不再詢問',
  },
};

/**
 * Names one side of the switch. For a change of effort, both sides have the same model, so model
 * names would read the same twice.
 */
function nameOf({ model, effort }: ChatSelection, ofEffort: boolean, language: UiLanguage): string {
  return ofEffort
    ? MODEL_PICKER_COPY[copyLang(language)].efforts[chatEffort(effort, model)]
    : modelMenuName(chatModel(model), language);
}

/** Asks before a switch after which the next message costs more. */
export function SwitchConfirmation() {
  const chat = useChat();
  const language = useUiLanguage();
  const current = chat.selection.use();
  const pending = chat.pendingSwitch.use();
  const [isFinal, setFinal] = useState(false);
  // Each question begins with an empty box.
  useEffect(() => {
    // The component stays mounted between questions, so a tick left from a model question would
    // otherwise carry over to one about effort.
    if (!pending) setFinal(false);
  }, [pending]);
  // The sheet keeps its words while it goes.
  const asked = useRef({ from: current, to: pending });
  // Set while rendering, so that this same render already uses it. Confirming changes the current
  // selection at once, and without the kept pair a switch from 'High' to 'Max' would read "Max →
  // Max" while the sheet closes.
  if (pending) asked.current = { from: current, to: pending };
  const { from, to } = asked.current;
  // Nothing has been asked since this component was mounted. The return has to stay below the
  // hooks, which must run in every render.
  if (!to) return null;

  const copy = switchCopy[copyLang(language)];
  // `effortSwitch` picks the question here and the kind of names below, so the two always match.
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
