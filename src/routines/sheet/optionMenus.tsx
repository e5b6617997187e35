/*
 * Describes the option menus of the routine form as data: each entry has a title key and a
 * function that builds the items from the current form. The menus hold no state. Each item works
 * out from the form whether it is selected, and pressing it passes the changed part to `choose`,
 * or to `edit` if the choice isn't ready to be saved. Nested parts such as the schedule and the
 * model are passed whole, because an edit replaces a part completely.
 */
import type { ConnectorPlatform } from '@/api/endpoints/work/connectors';
import type { ScheduleOptions } from '@/api/endpoints/work/routines';
import { threadTitle } from '@/chat/requests/chatTitles';
import { chatModel, chatModels, modelMenuName, switchEffort } from '@/conversations/models/chatModels';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { connectorName } from '@/i18n/catalogNames';
import type { UiLanguage } from '@/i18n/languages';
import type { Translate } from '@/i18n/translation';
import { ConnectorBrand } from '@/ui/icons/ConnectorBrand';
import type { MenuItem } from '@/ui/menu/menuItems';
import { ROUTINE_PRESETS, ROUTINE_UNITS } from '../routineRecords';
import {
  type AccountInfo,
  deliveryChat,
  NOTIFY_CHOICES,
  type RoutineForm,
  RUN_LOCATIONS,
  type RunLocation,
} from './routineForm';
import { withFrequency, withUnit } from './scheduleForm';

type MenuContext = {
  form: RoutineForm;
  /** Changes the form and saves at once. */
  choose: (edits: Partial<RoutineForm>) => void;
  /** Changes the form without saving. */
  edit: (edits: Partial<RoutineForm>) => void;
  account: AccountInfo;
  chats: readonly ThreadItem[];
  /**
   * May be undefined; the menus still work then, but without the names of the computers and of the
   * chat's model.
   */
  options: ScheduleOptions | undefined;
  connectors: readonly ConnectorPlatform[];
  t: Translate;
  language: UiLanguage;
};

/**
 * The type check demands a text for each location, while the keys stay literal so that `t` can
 * check them.
 */
const LOCATION_TEXTS = {
  cloud: 'routines.cloud',
  my_computer: 'routines.myComputer',
  my_computer_only: 'routines.myComputerOnly',
} as const satisfies Record<RunLocation, string>;
export const locationText = (location: RunLocation, t: Translate) => t(LOCATION_TEXTS[location]);

const NOTIFY_TEXTS = { always: 'routines.notifyAlways', changes: 'routines.notifyChanges' } as const;
export const notifyText = (notify: RoutineForm['notify'], t: Translate) => t(NOTIFY_TEXTS[notify]);

/**
 * An effort without a translation is shown under its own name instead of as a translation key.
 */
export const effortText = (effort: string, t: Translate) =>
  t(`routines.effort_${effort}`, { defaultValue: effort });

export const OPTION_MENUS = {
  context: {
    title: 'routines.runIn',
    // Chat ids are compared as strings because the form stores them as text. A form in thread mode
    // without a chosen chat marks the assistant's own chat, as `deliveryChat` falls back to it. In
    // standalone mode that function returns an empty string, so no chat is marked.
    items: ({ form, choose, account, chats, t }) => [
      {
        label: t('routines.standalone'),
        selected: form.context.mode === 'standalone',
        onPress: () => choose({ context: { mode: 'standalone' } }),
      },
      ...chats.map((chat) => ({
        label: threadTitle(chat, t),
        section: t('routines.threadContext'),
        selected: deliveryChat(form, account) === String(chat.id),
        onPress: () => choose({ context: { mode: 'thread', chatId: String(chat.id) } }),
      })),
    ],
  },
  notify: {
    title: 'routines.notify',
    items: ({ form, choose, t }) =>
      NOTIFY_CHOICES.map((notify) => ({
        label: notifyText(notify, t),
        selected: form.notify === notify,
        onPress: () => choose({ notify }),
      })),
  },
  location: {
    title: 'routines.runLocation',
    items: ({ form, choose, account, options, t }) => {
      const computers = (options?.devices ?? []).map(({ name }) => name).join(' · ');
      // Without a device, only the cloud is offered. A form that still has one of the other
      // locations then shows no selected item.
      return RUN_LOCATIONS.filter((one) => one === 'cloud' || account.hasDevices).map((runLocation) => ({
        label: locationText(runLocation, t),
        subtitle: runLocation === 'cloud' ? undefined : computers,
        selected: form.runLocation === runLocation,
        onPress: () => choose({ runLocation }),
      }));
    },
  },
  model: {
    title: 'routines.model',
    items: ({ form: { model }, choose, options, t, language }) => [
      {
        label: t('routines.modelFromChat'),
        subtitle: options?.model_name ?? undefined,
        selected: model.value === null,
        // Only the model is cleared. The effort stays in the form, so it is still there when a
        // model is chosen again.
        onPress: () => choose({ model: { ...model, value: null } }),
      },
      ...chatModels().map((entry) => ({
        label: modelMenuName(entry, language),
        selected: model.value === entry.value,
        // Efforts differ by model, so the current one goes through `switchEffort` with the old and
        // the new model instead of being copied as it is.
        onPress: () =>
          choose({
            model: { value: entry.value, effort: switchEffort(model.effort, model.value, entry.value) },
          }),
      })),
    ],
  },
  effort: {
    title: 'routines.effort',
    // The choices come from the selected model, so this list has to be built again after the model
    // changes.
    items: ({ form: { model }, choose, t }) =>
      chatModel(model.value).efforts.map((effort) => ({
        label: effortText(effort, t),
        selected: model.effort === effort,
        onPress: () => choose({ model: { ...model, effort } }),
      })),
  },
  connectors: {
    title: 'routines.connectors',
    items: ({ form, choose, connectors, t, language }) => {
      // Null and an empty list differ: null inherits the assistant's connectors, an empty list
      // selects none. Both start from an empty list here, so the first tap on a connector "a"
      // turns null into ["a"]. A second tap gives an empty list, not null; only the first item
      // returns to inheriting.
      const selectedIds = form.connectors ?? [];
      return [
        {
          label: t('routines.inherit'),
          selected: form.connectors === null,
          onPress: () => choose({ connectors: null }),
        },
        ...connectors
          .filter(({ connected }) => connected)
          .map((connector) => ({
            label: connectorName(connector, language) || connector.id,
            leading: <ConnectorBrand brand={connector} size={26} radius={7} />,
            selected: selectedIds.includes(connector.id),
            // Changes just the tapped id. A selected connector that is no longer connected isn't
            // listed, but its id stays in the selection.
            onPress: () =>
              choose({
                connectors: selectedIds.includes(connector.id)
                  ? selectedIds.filter((id) => id !== connector.id)
                  : [...selectedIds, connector.id],
              }),
          })),
      ];
    },
  },
  repeat: {
    title: 'routines.repeat',
    items: ({ form, choose, t }) =>
      ROUTINE_PRESETS.map((frequency) => ({
        label: t(`routines.${frequency}`),
        selected: form.schedule.frequency === frequency,
        // The new schedule is derived from the current one and the form's time zone, since
        // frequency is only one field of the schedule part.
        onPress: () => choose({ schedule: withFrequency(form.schedule, frequency, form.timezone) }),
      })),
  },
  unit: {
    title: 'routines.unit',
    items: ({ form, choose, t }) =>
      ROUTINE_UNITS.map((unit) => ({
        label: t(`routines.unit_${unit}`),
        selected: form.schedule.unit === unit,
        onPress: () => choose({ schedule: withUnit(form.schedule, unit) }),
      })),
  },
  ends: {
    title: 'routines.ends',
    items: ({ form: { schedule }, choose, edit, t }) => [
      {
        label: t('routines.never'),
        selected: !schedule.endEnabled,
        // The date itself is kept, so it is back if the user turns the end on again.
        onPress: () => choose({ schedule: { ...schedule, endEnabled: false } }),
      },
      {
        label: t('routines.onDate'),
        selected: schedule.endEnabled,
        // Saved once the user has entered the date.
        onPress: () => edit({ schedule: { ...schedule, endEnabled: true } }),
      },
    ],
  },
} as const satisfies Record<string, { title: string; items: (context: MenuContext) => readonly MenuItem[] }>;

export type OptionMenu = keyof typeof OPTION_MENUS;
