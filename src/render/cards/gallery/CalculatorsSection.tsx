import { Sample } from '@/ui/gallery/Sample';
import { UICard } from '../interface-cards/UICard';
import type { UICardData } from '../interface-cards/uiCards';

const LOAN: UICardData = {
  title: 'Home loan',
  subtitle: 'Same payment every month',
  badge: 'Estimate',
  currency: 'USD',
  inputs: [
    { id: 'price', type: 'number', label: 'Price', value: 420_000, min: 0, prefix: '$' },
    { id: 'years', type: 'stepper', label: 'Years', value: 25, min: 5, max: 40, step: 5 },
    { id: 'rate', type: 'slider', label: 'Interest', value: 3.5, min: 0.5, max: 9, step: 0.1, suffix: '%' },
    {
      id: 'deposit',
      type: 'choice',
      label: 'Deposit',
      value: 0.2,
      options: [
        { value: 0.1, label: '10%' },
        { value: 0.2, label: '20%' },
        { value: 0.3, label: '30%' },
      ],
    },
    { id: 'insured', type: 'toggle', label: 'With insurance', value: true },
  ],
  rows: [
    { id: 'loan', label: 'Loan', value: '=price * (1 - deposit)', format: 'currency', decimals: 0 },
    {
      id: 'm',
      label: 'Rate per month',
      value: '=rate / 12',
      format: 'percent',
      decimals: 3,
      emphasis: 'muted',
    },
    {
      id: 'monthly',
      label: 'Every month',
      value: '=loan * (m / 100) / (1 - (1 + m / 100) ^ (-12 * years)) + if(insured, 40, 0)',
      format: 'currency',
      emphasis: 'hero',
      note: 'Insurance included when it is on',
    },
    { label: 'Paid in all', value: '=monthly * 12 * years', format: 'currency', emphasis: 'strong' },
  ],
  note: 'Banks add fees of their own.',
};

const TRIP: UICardData = {
  title: '旅行预算',
  currency: 'CNY',
  copy: false,
  inputs: [
    { id: 'people', type: 'stepper', label: '人数', value: 2, min: 1, max: 9 },
    { id: 'days', type: 'slider', label: '一共要住几天', value: 4, min: 1, max: 14, step: 1, suffix: ' 天' },
  ],
  rows: [
    { id: 'hotel', label: '住宿', value: '=days * 480', format: 'currency', decimals: 0, emphasis: 'hero' },
    {
      id: 'food',
      label: '餐饮',
      value: '=days * people * 150',
      format: 'currency',
      decimals: 0,
      emphasis: 'hero',
    },
    { label: '合计', value: '=hotel + food', format: 'currency', decimals: 0, emphasis: 'hero' },
    { label: '每人每天', value: '=(hotel + food) / people / days', format: 'integer', prefix: '¥' },
    // Shows "—", because no input has this name.
    { label: '汇率', value: '=unknown * 2' },
  ],
};

export function CalculatorsSection() {
  return (
    <>
      <Sample title="Every kind of input">
        <UICard cardId="gallery:loan" card={LOAN} />
      </Sample>
      <Sample title="Three results">
        <UICard cardId="gallery:trip" card={TRIP} />
      </Sample>
    </>
  );
}
