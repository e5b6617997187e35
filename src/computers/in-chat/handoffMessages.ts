import type { ToolRow } from '@/conversations/reply/toolRows';
import type { UiLanguage } from '@/i18n/languages';
import { memoize } from '@/lib/memoize';
import { inputFields, outputFields, textOrNumber, toolName } from '@/render/steps/rows/toolInput';
import type { LocalHandoff } from './handoffStore';

const isOnComputer = (step: ToolRow) => ['browser', 'computer_use'].includes(toolName(step));

/** Returns a hand-off if the reply's last computer step waits for the user on one of the user's own computers. */
export const localHandoffOf = memoize((tools: readonly ToolRow[]): LocalHandoff | null => {
  const last = tools.findLast(isOnComputer);
  if (!last) return null;
  const { local, status, device_id, computer, reason } = outputFields(last);
  if (!local || status !== 'waiting_user') return null;
  return {
    id: last.id,
    device_id: textOrNumber(device_id),
    computer: textOrNumber(computer),
    reason: textOrNumber(reason) || textOrNumber(inputFields(last).reason),
  };
});

// Only the assistant reads these texts, so two languages are enough.
const isChinese = (language: UiLanguage) => language.startsWith('zh');

export const handoffDoneText = (language: UiLanguage, computer: string) =>
  isChinese(language)
    ? `我已完成，请继续在「${computer}」的原窗口处理刚才的任务，先恢复控制，不要打开云浏览器。`
    : `I'm done. Continue the task in the same window on ${computer}; resume control there, not in a cloud browser.`;

export const cloudHandbackText = (language: UiLanguage) =>
  isChinese(language)
    ? '我已在云电脑上操作完，交还给你了。请先看看页面现在的样子，再继续刚才的任务。'
    : "I've finished on the Dever EZ and handed it back to you. Check the page as it is now, then carry on with the task.";
