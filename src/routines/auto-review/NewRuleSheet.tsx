/*
 * Edits a draft of an approval rule in a sheet that shows either the form or one list of choices.
 * The draft lives as JSON text in the kept-text store, and each render parses it again, so the
 * form has no rule state of its own. Choices and typing go through `changeRule`, which writes the
 * whole rule back. `openChoice` decides what the sheet draws and what its save button and the back
 * action do. Saving hands a normalised draft to `onSave`; the stored draft isn't cleared here.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useKeptText } from '@/composer/drafts/useKeptText';
import { useTranslation } from '@/i18n/translation';
import { parseJson } from '@/lib/parseJson';
import { oneOf, record, text } from '@/lib/readers';
import { useBackCloses } from '@/platform/screen/layers';
import { APPROVAL_CATEGORIES } from '@/render/steps/labels/botToolLabels';
import { FormField } from '@/ui/forms/FormField';
import { ChoiceRow, FormSelect } from '@/ui/forms/FormSelect';
import { FormSheet } from '@/ui/forms/FormSheet';
import { SettingsNote } from '@/ui/pages/SettingsGroup';
import { categoryText, effectText } from './ruleTexts';
import type { ApprovalRuleDraft } from './useApprovalRules';

/**
 * The order here is also the order of the rows in the effect list. `as const` keeps the literal
 * types that `oneOf` and the draft rely on.
 */
const EFFECTS = ['require', 'allow'] as const;

/** Name of the stored draft. */
export const RULE_DRAFT = 'approval-rule';
/**
 * Checks the stored text's shape, since it may hold an effect or category that the lists no longer
 * contain.
 */
const readDraft = record({
  effect: oneOf(...EFFECTS),
  category: oneOf(...APPROVAL_CATEGORIES),
  target: text,
});
const DEFAULT_RULE = { effect: 'require', category: 'send_message', target: '' } as const;

type NewRuleSheetProps = {
  busy: boolean;
  error: string | null;
  onSave: (draft: ApprovalRuleDraft) => void;
  onClose: () => void;
};

export function NewRuleSheet({ busy, error, onSave, onClose }: NewRuleSheetProps) {
  const { t } = useTranslation();
  const [storedDraft, storeDraft] = useKeptText(RULE_DRAFT);
  // If the stored text yields no draft, the default rule fills the form, so `rule` is complete
  // from here on.
  const rule = readDraft(parseJson(storedDraft ?? '')) ?? DEFAULT_RULE;
  const { effect, category, target } = rule;
  // Merges into the rule of the current render. Choosing "allow" on an untouched form therefore
  // stores the default category and target as well.
  const changeRule = (part: Partial<typeof rule>) => storeDraft(JSON.stringify({ ...rule, ...part }));
  const [openChoice, setOpenChoice] = useState<'effect' | 'category' | null>(null);
  const showForm = () => setOpenChoice(null);
  // While a list is open, going back returns to the form instead of leaving the sheet.
  useBackCloses(openChoice !== null, showForm);
  // A target of spaces becomes null, and " ls " becomes "ls". The text field keeps what was typed,
  // because trimming happens just here.
  const save = () => onSave({ effect, category, target: target.trim() || null, bot_id: null });

  return (
    <FormSheet
      visible
      title={t('autoReview.add')}
      busy={busy}
      error={error}
      saveLabel={openChoice ? t('common.done') : undefined}
      onSave={openChoice ? showForm : save}
      onClose={onClose}
    >
      {openChoice === 'effect' &&
        EFFECTS.map((one) => (
          <ChoiceRow
            key={one}
            label={effectText(one, t)}
            selected={one === effect}
            onPress={() => {
              changeRule({ effect: one });
              showForm();
            }}
          />
        ))}
      {openChoice === 'category' &&
        APPROVAL_CATEGORIES.map((one) => (
          <ChoiceRow
            key={one}
            label={categoryText(one, t)}
            selected={one === category}
            onPress={() => {
              changeRule({ category: one });
              showForm();
            }}
          />
        ))}
      {!openChoice && (
        <>
          <FormSelect
            label={t('autoReview.effect')}
            value={effectText(effect, t)}
            onPress={() => setOpenChoice('effect')}
          />
          {effect === 'allow' && <SettingsNote style={styles.hint}>{t('autoReview.allowHint')}</SettingsNote>}
          <FormSelect
            label={t('autoReview.category')}
            value={categoryText(category, t)}
            onPress={() => setOpenChoice('category')}
          />
          <FormField
            label={t('autoReview.target')}
            value={target}
            onChange={(next) => changeRule({ target: next })}
            onSubmit={save}
            disabled={busy}
          />
          <SettingsNote style={styles.note}>{t('autoReview.targetHint')}</SettingsNote>
          <SettingsNote style={styles.note}>{t('autoReview.priorityHint')}</SettingsNote>
          <SettingsNote style={styles.note}>{t('autoReview.scopeNote')}</SettingsNote>
        </>
      )}
    </FormSheet>
  );
}

const styles = StyleSheet.create({
  note: { marginTop: 0, marginBottom: 8, paddingHorizontal: 0 },
  hint: { marginTop: -6, marginBottom: 14, paddingHorizontal: 0 },
});
