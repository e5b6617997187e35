import type { TextKey } from '@/i18n/translation';
import { type Fields, isRecord } from '@/lib/isRecord';
import { fieldsOf, filledText, textOrNumber } from '../rows/toolInput';
import type { NamedItem, StepWording } from './stepWording';

export const APPROVAL_CATEGORIES = [
  'send_message',
  'publish',
  'purchase',
  'delete',
  'permissions',
  'production',
  'legal',
] as const;

/** By the `action` of a "my_bots" call. */
const MANAGE_LABELS: ReadonlyMap<unknown, TextKey> = new Map<unknown, TextKey>([
  ['attach', 'botCapabilities.toolAttach'],
  ['detach', 'botCapabilities.toolDetach'],
  ['bind_project', 'botCapabilities.toolProject'],
  ['set_connectors', 'botCapabilities.toolConnectors'],
  ['templates', 'bots.toolTemplates'],
  ['list', 'bots.toolList'],
  ['delete', 'bots.toolDelete'],
  ['create_group', 'bots.toolCreateGroup'],
  ['update_group', 'bots.toolUpdateGroup'],
  ['add_to_room', 'bots.toolAddToRoom'],
  ['remove_from_room', 'bots.toolRemoveFromRoom'],
  ['list_rooms', 'bots.toolListRooms'],
]);

const firstFilled = (...values: unknown[]) => values.map(filledText).find(Boolean) ?? '';

const nameOf = (items: readonly NamedItem[], id: unknown) =>
  id ? items.find((thing) => thing.id === textOrNumber(id))?.name : undefined;

function subjectName(
  kind: 'skill' | 'bot',
  input: Fields,
  output: Fields,
  known: readonly NamedItem[],
): string {
  const subject = fieldsOf(output[kind]);
  const nameField = `${kind}_name`;
  return firstFilled(
    input[nameField],
    output[nameField],
    subject.name,
    subject.title,
    output.name,
    output.title,
    nameOf(known, input[`${kind}_id`]),
  );
}

function receiverName(input: Fields, output: Fields, { t, bots }: StepWording): string {
  const target = fieldsOf(output.to_bot || output.bot);
  return (
    nameOf(bots, input.to_bot_id || input.bot_id) ||
    firstFilled(target.name, output.to_bot_name, output.bot_name) ||
    t('bots.colleagues')
  );
}

function manageLabel(input: Fields, output: Fields, { t, bots }: StepWording): string {
  const action = input.action || output.action;
  if (action === 'create' || action === 'update') {
    const bot = isRecord(output.bot) ? output.bot : output;
    const name = firstFilled(input.name, bot.name, nameOf(bots, input.bot_id));
    if (action === 'create') return name ? t('bots.toolCreateName', { name }) : t('bots.toolCreate');
    return name ? t('bots.toolUpdateName', { name }) : t('bots.toolUpdate');
  }
  return t(MANAGE_LABELS.get(action) ?? 'bots.toolManage');
}

export function describeBotTool(
  name: string,
  input: Fields,
  output: Fields,
  wording: StepWording,
): string | null {
  const { t, bots, skills = [] } = wording;
  switch (name) {
    case 'use_skill': {
      const skill = subjectName('skill', input, output, skills);
      return skill ? t('botCapabilities.readSkillName', { name: skill }) : t('botCapabilities.readSkill');
    }
    case 'delegate_to_bot': {
      const bot = subjectName('bot', input, output, bots);
      return bot ? t('botCapabilities.delegateName', { name: bot }) : t('botCapabilities.delegate');
    }
    case 'ask_owner':
      return t('bots.toolAskOwner');
    case 'request_approval': {
      const requested = input.category || output.category;
      const category = APPROVAL_CATEGORIES.find((one) => one === requested);
      return category
        ? t('bots.toolApprovalCategory', { category: t(`autoReview.categories.${category}`) })
        : t('bots.toolApproval');
    }
    case 'hand_off':
      return t('bots.toolHandOff', { name: receiverName(input, output, wording) });
    case 'notify_bot':
      return t('bots.toolNotify', { name: receiverName(input, output, wording) });
    case 'my_bots':
      return manageLabel(input, output, wording);
    default:
      return null;
  }
}
