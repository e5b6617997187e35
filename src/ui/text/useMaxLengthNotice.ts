import { useContext } from 'react';
import { fillPlaceholders } from '@/i18n/fillPlaceholders';
import { formatNumber } from '@/i18n/numbers';
import { useCopy } from '@/i18n/useCopy';
import { ToastContext } from '@/ui/notices/useToast';

/** In shorter fields, such as names, people notice by themselves that text is missing. */
const SHORT_FIELD = 40;

const COPY = {
  en: 'No more than {{0}} characters fit here',
  'zh-CN': '这里最多能写 {{0}} 个字符',
  'zh-TW': '這裡最多能寫 {{0}} 個字元',
};

/** Without a notice, people wouldn't see that the end of a pasted text was cut off. */
export function useMaxLengthNotice(maxLength = Number.POSITIVE_INFINITY) {
  const toasts = useContext(ToastContext);
  const copy = useCopy(COPY);
  return (text: string) => {
    if (maxLength > SHORT_FIELD && text.length >= maxLength)
      toasts?.info(fillPlaceholders(copy, [formatNumber(maxLength)]));
  };
}
