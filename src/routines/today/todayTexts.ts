/*
 * Holds the wording of the hub and its "Today" tab in English, Simplified Chinese and Traditional
 * Chinese. `TodayTexts` makes the languages offer the same keys, with functions where a number
 * belongs in the sentence. Components read the table through `useCopy`.
 */
import { type InlineCopyTable, inlineFmt, inlineText } from '@/i18n/inlineCopy';

export type TodayTexts = {
  title: string;
  /** `chat` is the "Today" tab. */
  tabs: { routines: string; chat: string };
  generating: string;
  empty: string;
  emptyHint: string;
  dismiss: string;
  done: string;
  updates: string;
  upNext: string;
  /**
   * Called only for counts above 0, so there is no wording for zero.
   */
  quiet: (checks: number) => string;
  /**
   * Called only from 2 runs upwards.
   */
  times: (runs: number) => string;
  /**
   * The keys equal the card kinds that `cardTexts` looks up. A new kind needs a text here in each
   * language and a place in the condition there.
   */
  kinds: { followup: string; calendar: string; memory: string; topic: string; todo: string };
};

export const todayTexts: InlineCopyTable<TodayTexts> = {
  en: {
    title: 'Scheduled tasks & today',
    tabs: { routines: 'Scheduled', chat: 'Today' },
    generating: 'Putting today together…',
    empty: 'Nothing for today yet',
    emptyHint: 'Task updates, to-dos and your schedule show here',
    dismiss: 'Not needed',
    done: 'Done',
    updates: 'Task updates',
    upNext: 'Up next',
    // The noun follows the count: 1 gives "1 more check found nothing new", 3 gives "3 more checks
    // found nothing new".
    quiet: (checks) =>
      inlineFmt('{{0}} more {{1}} found nothing new', [
        checks,
        inlineText(checks === 1 ? 'check' : 'checks'),
      ]),
    times: (runs) => `×${runs}`,
    kinds: {
      followup: 'Pick up',
      calendar: 'Schedule',
      memory: 'Remember',
      topic: 'You follow',
      todo: 'To-do',
    },
  },
  'zh-CN': {
    title: '定时任务·今日',
    tabs: { routines: '定时任务', chat: '今日' },
    generating: '正在整理今天的内容…',
    empty: '今天还没有内容',
    emptyHint: '任务动态、待办和日程会出现在这里',
    dismiss: '不需要',
    done: '完成',
    updates: '任务动态',
    upNext: '接下来',
    // The noun has no plural form in Chinese, so inserting the number is enough.
    quiet: (checks) => `另有 ${checks} 次检查，一切正常`,
    times: (runs) => `${runs} 次`,
    kinds: { followup: '接着聊', calendar: '日程', memory: '记得', topic: '你关注的', todo: '待办' },
  },
  'zh-TW': {
    title: '定時任務·今日',
    tabs: { routines: '定時任務', chat: '今日' },
    generating: '正在整理今天的內容…',
    empty: '今天還沒有內容',
    emptyHint: '任務動態、待辦和日程會出現在這裡',
    dismiss: '不需要',
    done: '完成',
    updates: '任務動態',
    upNext: '接下來',
    quiet: (checks) => `另有 ${checks} 次檢查，一切正常`,
    times: (runs) => `${runs} 次`,
    kinds: { followup: '接著聊', calendar: '日程', memory: '記得', topic: '你關注的', todo: '待辦' },
  },
};
