/*
 * Shows the settings of a routine beyond its text and schedule: where it runs, notifications,
 * model, effort, skill, connectors and confirmations. Values come from the editor's form, and
 * fields left unset show what they fall back to. Rows with several options only report through
 * `onMenu` which menu to open, while the skill picker and the switch write to the form directly
 * through `choose`.
 */
import { threadTitle } from '@/chat/requests/chatTitles';
import { chatModel, modelMenuName } from '@/conversations/models/chatModels';
import { useTranslation } from '@/i18n/translation';
import { AppSwitch } from '@/ui/controls/AppSwitch';
import { SettingsGroup, SettingsLabel } from '@/ui/pages/SettingsGroup';
import { FormChoice, FormRow, FormValue } from './FormRows';
import { effortText, locationText, notifyText, type OptionMenu } from './optionMenus';
import { RoutineSkillPicker } from './RoutineSkillPicker';
import { deliveryChat } from './routineForm';
import type { RoutineEditing } from './useRoutineForm';

type DetailsGroupProps = {
  editor: RoutineEditing;
  skillName: string;
  onMenu: (menu: OptionMenu) => void;
};

export function DetailsGroup({ editor, skillName, onMenu }: DetailsGroupProps) {
  const { t, i18n } = useTranslation();
  const { form, chats, options, account, choose } = editor;
  const { context, model, connectors, runLocation } = form;
  // Ids are compared as strings, since a chat's id may have another type than the one in the form.
  // A chat that isn't in the list gets the text for a missing chat instead of an empty row.
  const chat = chats.find(({ id }) => String(id) === deliveryChat(form, account));
  const chatName = chat ? threadTitle(chat, t) : t('routines.missingChat');
  // Null means that the routine has no model of its own; the row then shows `defaultModelText`.
  const selectedModel = model.value === null ? null : chatModel(model.value);
  // `filter(Boolean)` drops the model name while the options aren't there, so no separator is left
  // dangling.
  const defaultModelText = [t('routines.modelFromChat'), options?.model_name].filter(Boolean).join(' · ');
  // Null and an empty list differ: null inherits the connectors, while an empty list means none.
  // Two chosen connectors show as a count of 2.
  const connectorsText =
    connectors === null
      ? t('routines.inherit')
      : connectors.length
        ? t('routines.selectedCount', { count: connectors.length })
        : t('common.none');
  // Some rows depend on the form. Notifications are left out for a routine that runs once. The run
  // location is shown without devices too if it isn't 'cloud', so that it can still be changed.
  // Effort can be chosen only for a selected model with more than one level; with the default
  // model the row is read-only and shows the effort from the options, or 'low' if there is none.
  return (
    <>
      <SettingsLabel>{t('routines.details')}</SettingsLabel>
      <SettingsGroup>
        <FormChoice
          first
          label={t('routines.runIn')}
          value={context.mode === 'standalone' ? t('routines.standalone') : chatName}
          onPress={() => onMenu('context')}
        />
        {form.schedule.frequency !== 'once' && (
          <FormChoice
            label={t('routines.notify')}
            value={notifyText(form.notify, t)}
            onPress={() => onMenu('notify')}
          />
        )}
        {(account.hasDevices || runLocation !== 'cloud') && (
          <FormChoice
            label={t('routines.runLocation')}
            value={locationText(runLocation, t)}
            onPress={() => onMenu('location')}
          />
        )}
        <FormChoice
          label={t('routines.model')}
          value={selectedModel ? modelMenuName(selectedModel, i18n.language) : defaultModelText}
          onPress={() => onMenu('model')}
        />
        {selectedModel ? (
          selectedModel.efforts.length > 1 && (
            <FormChoice
              label={t('routines.effort')}
              value={effortText(model.effort, t)}
              onPress={() => onMenu('effort')}
            />
          )
        ) : (
          <FormRow label={t('routines.effort')}>
            <FormValue text={effortText(options?.reasoning_effort || 'low', t)} />
          </FormRow>
        )}
        <RoutineSkillPicker value={form.skill} name={skillName} onChange={(skill) => choose({ skill })} />
        <FormChoice
          label={t('routines.connectors')}
          value={connectorsText}
          onPress={() => onMenu('connectors')}
        />
        <FormRow label={t('routines.skipConfirmations')} hint={t('routines.skipConfirmationsHint')}>
          <AppSwitch
            accessibilityLabel={t('routines.skipConfirmations')}
            value={form.skipConfirmations}
            onValueChange={(skipConfirmations) => choose({ skipConfirmations })}
          />
        </FormRow>
      </SettingsGroup>
    </>
  );
}
