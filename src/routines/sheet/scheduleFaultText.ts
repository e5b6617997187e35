import { fillPlaceholders } from '@/i18n/fillPlaceholders';
import { copyNow } from '@/i18n/useCopy';
import type { ScheduleFault } from './scheduleForm';

const copy = {
  en: {
    past: 'This time has already passed. Choose a later one.',
    date: 'There is no such date. Write it as YYYY-MM-DD.',
    time: 'There is no such time. Write it as HH:mm.',
    zone: 'This time zone is unknown. Write it like Europe/Berlin.',
    range: 'Enter a number from {{0}} to {{1}}.',
  },
  'zh-CN': {
    past: '这个时间已经过去了，请选择更晚的时间。',
    date: '没有这个日期，请按 YYYY-MM-DD 填写。',
    time: '没有这个时间，请按 HH:mm 填写。',
    zone: '无法识别这个时区，请按 Asia/Shanghai 的格式填写。',
    range: '请输入 {{0}} 到 {{1}} 之间的数字。',
  },
  'zh-TW': {
    past: '這個時間已經過去了，請選擇更晚的時間。',
    date: '沒有這個日期，請依 YYYY-MM-DD 填寫。',
    time: '沒有這個時間，請依 HH:mm 填寫。',
    zone: '無法辨識這個時區，請依 Asia/Taipei 的格式填寫。',
    range: '請輸入 {{0}} 到 {{1}} 之間的數字。',
  },
};

export function scheduleFaultText({ reason }: Pick<ScheduleFault, 'reason'>): string | null {
  if (reason === 'no weekdays') return null;
  const texts = copyNow(copy);
  return typeof reason === 'string' ? texts[reason] : fillPlaceholders(texts.range, reason);
}
