import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { LateSpinner } from '@/ui/controls/LateSpinner';
import { PillButton } from '@/ui/controls/PillButton';
import { LineInput } from '@/ui/forms/LineInput';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { pageSurfaces } from '@/ui/theme/palettes';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { LibrarySourceChat } from '@/work/library/sourceChats';
import type { WorksList } from '@/work/works-list/useWorksList';
import { FilterPill } from './FilesTabHeader';
import { GenerationJobs } from './GenerationJobs';
import type { FilesTab } from './useFilesTab';
import type { WorkActions } from './useWorkActions';
import { useWorksCopy } from './worksCopy';

const MAX_LINK_LENGTH = 600;

type FilesListHeaderProps = {
  tab: FilesTab;
  list: WorksList;
  workActions: WorkActions;
  sourceChats: readonly LibrarySourceChat[];
  onRetry: () => void;
};

export function FilesListHeader({ tab, list, workActions, sourceChats, onRetry }: FilesListHeaderProps) {
  const { t } = useTranslation();
  return (
    <>
      <FilterPill tab={tab} sourceChats={sourceChats} />
      {tab.sharedOnly && !tab.selMode && <AddLinkField workActions={workActions} />}
      {list.listError && <SettingsFeedback error={t('common.loadFailed')} onRetry={onRetry} />}
      <ErrorLine text={workActions.inlineError} />
      {list.listLoading && list.isEmpty && (
        <View style={styles.waiting}>
          <LateSpinner after={200} />
        </View>
      )}
      {list.visibleJobs.length > 0 && <GenerationJobs jobs={list.visibleJobs} />}
    </>
  );
}

function AddLinkField({ workActions }: { workActions: WorkActions }) {
  const copy = useWorksCopy();
  const { colors } = useTheme();
  const { linkText, setLinkText, busy, addSharedApp } = workActions;
  return (
    <View style={styles.link}>
      <LineInput
        value={linkText}
        onChangeText={setLinkText}
        onSubmitEditing={addSharedApp}
        placeholder={copy.linkPlaceholder}
        accessibilityLabel={copy.linkPlaceholder}
        autoCapitalize="none"
        autoCorrect={false}
        keyboardType="url"
        returnKeyType="done"
        maxLength={MAX_LINK_LENGTH}
        editable={!busy}
        style={[styles.linkField, { backgroundColor: pageSurfaces(colors).card, borderColor: colors.border }]}
      />
      <PillButton
        primary
        label={copy.addLink}
        loading={busy}
        disabled={!linkText.trim()}
        onPress={addSharedApp}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  waiting: { minHeight: 60, alignItems: 'center', justifyContent: 'center' },
  link: { flexDirection: 'row', alignItems: 'center', gap: 8, marginBottom: 12 },
  linkField: {
    flex: 1,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.md,
    paddingHorizontal: 14,
  },
});
