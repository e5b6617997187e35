import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import { keepText } from '@/composer/drafts/useKeptText';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed, isStillLoading } from '@/lib/queryStatus';
import { exactText } from '@/render/ExactText';
import { Touchable } from '@/ui/controls/Touchable';
import { IconButton } from '@/ui/header/IconButton';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useToast } from '@/ui/notices/useToast';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { SettingsGroup, SettingsLabel, SettingsNote } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ModeSwitch } from './ModeSwitch';
import { NewRuleSheet, RULE_DRAFT } from './NewRuleSheet';
import { categoryText, effectText } from './ruleTexts';
import {
  type ApprovalRule,
  type ApprovalRuleDraft,
  type CloudMode,
  useApprovalRules,
} from './useApprovalRules';

/** Rules that decide for which actions the assistant has to ask the user. */
export function AutoReviewContent({ ownerId }: { ownerId: string }) {
  const { t } = useTranslation();
  const toast = useToast();
  const { rules, preferences, mode, busy, ...actions } = useApprovalRules(ownerId);
  const [form, setForm] = useState<{ error: string | null } | null>(null);
  const [ruleToDelete, setRuleToDelete] = useState<ApprovalRule | null>(null);

  const setMode = async (next: CloudMode) => {
    if ((await actions.setMode(next)) === 'failed') toast.show(t('common.saveFailed'), 'error');
  };
  const closeForm = () => {
    keepText(RULE_DRAFT, null);
    setForm(null);
  };
  const create = async (draft: ApprovalRuleDraft) => {
    setForm({ error: null });
    const outcome = await actions.create(draft);
    if (outcome === 'done') closeForm();
    if (outcome === 'failed') setForm({ error: t('common.saveFailed') });
  };
  const remove = async () => {
    if (ruleToDelete && (await actions.remove(ruleToDelete)) === 'failed') {
      toast.show(t('common.deleteFailed'), 'error');
    }
  };

  // An empty list would say that there are no rules, although loading them has failed.
  const shownRules = rules.isError && !rules.data?.length ? undefined : rules.data;
  const feedback = (query: typeof rules | typeof preferences) => (
    <View style={settingsLayout.inset}>
      <QueryFeedback query={query} />
    </View>
  );
  return (
    <SettingsScreen
      title={t('autoReview.title')}
      oneButton
      right={
        <IconButton
          name="add"
          label={t('autoReview.add')}
          disabled={busy || isStillLoading(rules) || rules.isError}
          onPress={() => setForm({ error: null })}
        />
      }
    >
      <ScrollView contentContainerStyle={settingsLayout.body}>
        <SettingsLabel first>{t('autoReview.cloudMode')}</SettingsLabel>
        {hasLoadFailed(preferences) ? (
          feedback(preferences)
        ) : (
          <ModeSwitch mode={mode} disabled={busy || !mode} onChange={(next) => void setMode(next)} />
        )}
        <SettingsNote>{t('autoReview.cloudHint')}</SettingsNote>
        <SettingsNote style={styles.description}>{t('autoReview.description')}</SettingsNote>
        {feedback(rules)}
        {shownRules && <RuleGroup rules={shownRules} disabled={busy} onDelete={setRuleToDelete} />}
        {!isStillLoading(rules) && <SettingsNote>{t('autoReview.scopeNote')}</SettingsNote>}
        {!!rules.data?.length && <SettingsNote>{t('autoReview.priorityHint')}</SettingsNote>}
      </ScrollView>
      {form && (
        <NewRuleSheet
          busy={busy}
          error={form.error}
          onSave={(draft) => void create(draft)}
          onClose={closeForm}
        />
      )}
      <ConfirmSheet
        visible={ruleToDelete !== null}
        title={t('autoReview.deleteConfirm')}
        confirmLabel={t('common.delete')}
        onConfirm={() => void remove()}
        onClose={() => setRuleToDelete(null)}
      />
    </SettingsScreen>
  );
}

type RuleGroupProps = {
  rules: readonly ApprovalRule[];
  disabled: boolean;
  onDelete: (rule: ApprovalRule) => void;
};

function RuleGroup({ rules, disabled, onDelete }: RuleGroupProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  if (!rules.length) {
    return (
      <SettingsGroup>
        <EmptyNote title={t('autoReview.empty')} text={t('autoReview.emptyHint')} />
      </SettingsGroup>
    );
  }
  return (
    <SettingsGroup>
      {rules.map((rule, index) => (
        <SettingsRow
          key={rule.id}
          label={categoryText(rule.category, t)}
          detail={effectText(rule.effect, t)}
          value={exactText(rule.target ?? '') || t('autoReview.anyTarget')}
          last={index === rules.length - 1}
          trailing={
            <Touchable
              rippleBorderless
              disabled={disabled}
              accessibilityLabel={t('common.delete')}
              accessibilityState={{ disabled }}
              onPress={() => onDelete(rule)}
              style={[styles.delete, disabled && styles.disabled]}
            >
              <Ionicons name="trash-outline" size={20} color={colors.textDim} />
            </Touchable>
          }
        />
      ))}
    </SettingsGroup>
  );
}

export const AutoReviewScreen = () => (
  <SignedInPage>{({ id }) => <AutoReviewContent key={id} ownerId={id} />}</SignedInPage>
);

const styles = StyleSheet.create({
  description: { marginTop: 22, marginBottom: 8 },
  delete: { width: 44, height: 44, marginRight: -12, alignItems: 'center', justifyContent: 'center' },
  disabled: { opacity: 0.4 },
});
