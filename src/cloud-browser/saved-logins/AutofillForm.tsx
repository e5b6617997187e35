/*
 * Shows one form for adding, changing or deleting a saved card or bank account, or for the contact
 * details. Typed text sits in local state, and autofillChanges turns it into a change set on each
 * render; that one value decides both what Save sends and whether UnsavedChangesSheet has
 * something to ask about. Saving, making an item the default and deleting each hand a request and
 * the query key to saveAndLeave, whose busy flag disables the inputs meanwhile. Saved numbers are
 * not put back into the fields: only the label is prefilled, and a summary of the saved text
 * stands above them.
 */
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import type { AutofillPart } from '@/api/endpoints/devices/cloudBrowser';
import { ignoreGone } from '@/api/request/lostAnswers';
import { AccountField } from '@/auth/form/AccountField';
import { accountLayout } from '@/auth/form/accountLayout';
import { TextButton } from '@/auth/security/TextButton';
import { useTranslation } from '@/i18n/translation';
import { AccountButton } from '@/ui/controls/AccountButton';
import { CheckLine } from '@/ui/controls/CheckLine';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { NO_AUTOFILL } from '@/ui/forms/noAutofill';
import { SettingsNote } from '@/ui/pages/SettingsGroup';
import { settingsLayout } from '@/ui/pages/SettingsScreen';
import type { TextInputHandle } from '@/ui/text/Text';
import { DeleteSavedButton } from './DeleteSavedButton';
import { autofillChanges, PART_FIELDS, type SavedAutofill, type SavedItem } from './savedRecords';
import { saveNewItem } from './saveNewItem';
import { UnsavedChangesSheet } from './UnsavedChangesSheet';
import { autofillQuery, useSaveAndLeave } from './useSavedItems';

/**
 * Must have a key for each AutofillPart, because the delete button looks its question up by part.
 */
const DELETE_QUESTIONS = {
  card: 'logins.forgetCard',
  bank: 'logins.forgetBank',
  contact: 'logins.forgetContact',
} as const;
/**
 * Has no contact entry, as the contact has no label; the label field is rendered only after a
 * check that part isn't "contact".
 */
const NAME_HINTS = { card: 'logins.cardLabelHint', bank: 'logins.bankLabelHint' } as const;

type AutofillFormProps = {
  ownerId: string;
  /** "card", "bank" or "contact". There is only one contact. */
  part: AutofillPart;
  /** Undefined for a new card or bank account. */
  item: SavedItem | undefined;
  /**
   * The whole record, not just this item: the form also needs the other items of the part, the
   * contact text and maxItems.
   */
  saved: SavedAutofill;
  leave: () => void;
};

export function AutofillForm({ ownerId, part, item, saved, leave }: AutofillFormProps) {
  const { t } = useTranslation();
  // Typed text by field kind. Each keystroke stores a new Map, since React skips the render if it
  // gets the same object back.
  const [texts, setTexts] = useState<ReadonlyMap<string, string>>(new Map());
  // Undefined means untouched, so the field shows the saved label. An empty string means the user
  // cleared it, and for an item labelled "Work" that counts as a change.
  const [label, setLabel] = useState<string>();
  // Stays false unless the check box is shown, which needs a new item and at least one saved item
  // of the same part.
  const [makesDefault, setMakesDefault] = useState(false);
  // Input handles by field kind, used to move the focus to the next field. React sets an entry to
  // null when its input goes away, hence the optional calls to focus.
  const inputs = useRef(new Map<string, TextInputHandle | null>());
  // Puts the form back to untouched. After that autofillChanges returns null, so
  // UnsavedChangesSheet no longer has changes to ask about.
  const clear = () => {
    setTexts(new Map());
    setLabel(undefined);
    setMakesDefault(false);
  };
  const { busy, error, refused, saveAndLeave } = useSaveAndLeave({
    ownerId,
    part,
    maxItems: saved.maxItems,
    clear,
    leave,
  });
  // The key of the query from which SavedPage reads this data, passed along with each request made
  // here.
  const { queryKey } = autofillQuery(ownerId);

  // Summary of what is saved, such as "Work Visa •••• 4242 · 01/49". It is empty for a new item,
  // and then the note, the "unchanged" placeholders and the delete button are left out.
  const currentText = part === 'contact' ? saved.contact : (item?.text ?? '');
  const isNewItem = part !== 'contact' && !item;
  const hasOthers = part !== 'contact' && saved[part].length > 0;
  const changes = autofillChanges(part, item, { texts, label, makesDefault });
  const save = () => {
    // With nothing to save, the button simply leaves the page and no request is sent.
    if (!changes) return leave();
    // Typed fields go into values; id, label and default go into entry. Changing only the expiry
    // of card 5 gives { 'cc-exp': '01/49' } and { id: '5' }. An existing item is named by that id
    // and can be sent directly, while a new one has no id and goes through saveNewItem, which
    // compares the list with savedItems if the answer is lost.
    const { values, entry } = changes;
    saveAndLeave(
      () =>
        part === 'contact' || item
          ? api.saveBrowserAutofill(part, values, { ownerId }, entry)
          : saveNewItem({ ownerId, part, values, entry, savedItems: saved[part] }),
      queryKey,
    );
  };
  const fields = PART_FIELDS[part];
  return (
    <View>
      {currentText !== '' && (
        <SettingsNote
          style={[settingsLayout.inset, { marginTop: 0, marginBottom: 16, paddingHorizontal: 0 }]}
        >
          {[t('logins.current', { value: currentText }), item?.isDefault && t('logins.default')]
            .filter(Boolean)
            .join(' · ')}
        </SettingsNote>
      )}
      {part !== 'contact' && (
        <AccountField
          {...NO_AUTOFILL}
          label={t('logins.itemLabel')}
          placeholder={t(NAME_HINTS[part])}
          value={label ?? item?.label ?? ''}
          onChangeText={setLabel}
          disabled={busy}
          maxLength={20}
          autoCapitalize="words"
          returnKeyType="next"
          submitBehavior="submit"
          onSubmitEditing={() => inputs.current.get(fields[0]?.kind ?? '')?.focus()}
        />
      )}
      {fields.map(({ kind, label: name, isOptional, inputProps }, index) => {
        // Undefined for the last field, whose keyboard key then reads "done" and saves instead of
        // moving the focus.
        const next = fields[index + 1];
        const placeholder = inputProps.placeholder ?? (isOptional ? t('logins.optional') : undefined);
        return (
          <AccountField
            {...NO_AUTOFILL}
            {...inputProps}
            key={kind}
            ref={(input) => void inputs.current.set(kind, input)}
            label={t(name)}
            placeholder={currentText ? t('logins.unchanged') : placeholder}
            value={texts.get(kind) ?? ''}
            onChangeText={(text) => setTexts((all) => new Map(all).set(kind, text))}
            disabled={busy}
            invalid={refused.includes(kind)}
            returnKeyType={next ? 'next' : 'done'}
            submitBehavior={next ? 'submit' : 'blurAndSubmit'}
            onSubmitEditing={() => (next ? inputs.current.get(next.kind)?.focus() : save())}
          />
        );
      })}
      <ErrorLine text={error} style={accountLayout.error} />
      {isNewItem && hasOthers && (
        <View style={[settingsLayout.inset, styles.aboveSave]}>
          <CheckLine
            label={t('logins.makeDefault')}
            checked={makesDefault}
            disabled={busy}
            onChange={setMakesDefault}
          />
        </View>
      )}
      <AccountButton label={t('common.save')} loading={busy} onPress={save} />
      <UnsavedChangesSheet hasChanges={!busy && changes !== null} />
      {item && !item.isDefault && (
        <TextButton
          label={t('logins.makeDefault')}
          disabled={busy}
          onPress={() =>
            saveAndLeave(
              () => api.saveBrowserAutofill(part, {}, { ownerId }, { id: item.id, default: true }),
              queryKey,
            )
          }
        />
      )}
      {currentText !== '' && (
        <DeleteSavedButton
          question={t(DELETE_QUESTIONS[part])}
          itemName={currentText}
          disabled={busy}
          onDelete={() =>
            saveAndLeave(
              () => api.forgetBrowserAutofill(part, { ownerId }, item?.id).catch(ignoreGone),
              queryKey,
            )
          }
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ aboveSave: { marginBottom: 16 } });
