import { useRef, useState } from 'react';
import { type LayoutChangeEvent, type ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { EditConflictSheet } from '@/composer/drafts/EditConflict';
import { useTranslation } from '@/i18n/translation';
import { nextFrame } from '@/lib/nextFrame';
import { pushPage } from '@/navigation/openRoutes';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { useColumn } from '@/ui/layout/contentColumn';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { DiscardSheet } from '@/ui/sheets/DiscardSheet';
import { KeyboardModal } from '@/ui/sheets/KeyboardModal';
import { SheetHeader, useSheetPadding } from '@/ui/sheets/SheetHeader';
import { TextScroll } from '@/ui/text/TextScroll';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { routineSurfaces } from '../routineColors';
import type { RoutineRun } from '../routineRecords';
import { DetailHeader } from './DetailHeader';
import { RoutineDetail } from './RoutineDetail';
import { RoutineEditor } from './RoutineEditor';
import type { RoutineTask } from './routineForm';
import { useRoutineForm } from './useRoutineForm';
import { useSavedRoutine } from './useSavedRoutine';

const GAP_ABOVE_GROUP = 12;

type RoutineSheetProps = { task: RoutineTask; onClose: () => void };

export function RoutineSheet({ task, onClose }: RoutineSheetProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const padding = useSheetPadding();
  const { bottom } = useSafeAreaInsets();
  const column = useColumn();
  const editor = useRoutineForm(task, onClose);
  const { form, busy, create, canCreate, discard } = editor;
  const savedRoutine = useSavedRoutine(editor, onClose);
  const { routine } = savedRoutine;
  const [isEditing, setIsEditing] = useState(false);
  const [isConfirmingDiscard, setConfirmingDiscard] = useState(false);
  const scrollView = useRef<ScrollView>(null);
  const scrollsToFrequency = useRef(false);
  const mode = !routine ? 'creation' : isEditing ? 'editing' : 'detail';

  const showError = () => nextFrame(() => scrollView.current?.scrollToEnd({ animated: true }));
  const finish = () => {
    if (editor.finish()) setIsEditing(false);
    else showError();
  };
  const createOrShowError = async () => {
    if (!(await create())) showError();
  };
  const handleBack = () => {
    if (mode !== 'editing') return busy ? undefined : onClose();
    if (editor.finish()) setIsEditing(false);
    else setConfirmingDiscard(true);
  };
  const cancel = () => {
    discard();
    onClose();
  };
  const discardInvalid = () => {
    editor.finish({ discardInvalid: true });
    setIsEditing(false);
  };
  const startEditing = ({ atFrequency = false } = {}) => {
    scrollsToFrequency.current = atFrequency;
    setIsEditing(true);
  };
  const onFrequencyLayout = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    if (!scrollsToFrequency.current) return;
    scrollsToFrequency.current = false;
    nextFrame(() =>
      scrollView.current?.scrollTo({ y: Math.max(0, layout.y - GAP_ABOVE_GROUP), animated: true }),
    );
  };
  const openResult = ({ id, conversation_id, message_id, status }: RoutineRun) => {
    if (!conversation_id) return;
    const params = { id: conversation_id, ...(message_id && status !== 'running' && { focusRun: id }) };
    onClose();
    afterSheetClose(() => pushPage({ pathname: '/chat/[id]', params }));
  };

  return (
    <KeyboardModal animationType="slide" onRequestClose={handleBack}>
      <View style={[styles.fill, { backgroundColor: routineSurfaces(colors).page }, padding]}>
        {mode === 'creation' && (
          <SheetHeader
            title={t('routines.create')}
            left={{
              label: t('common.cancel'),
              disabled: busy,
              onPress: () =>
                form.name.trim() || form.instructions.trim() ? setConfirmingDiscard(true) : cancel(),
            }}
            right={{
              label: t('routines.createAction'),
              strong: true,
              busy,
              disabled: !canCreate,
              onPress: () => void createOrShowError(),
            }}
          />
        )}
        {mode === 'editing' && (
          <SheetHeader
            title={t('routines.edit')}
            right={{ label: t('common.done'), strong: true, onPress: finish }}
          />
        )}
        {mode === 'detail' && (
          <DetailHeader
            name={form.name}
            running={routine?.is_running === true}
            busy={busy}
            onClose={onClose}
            onEdit={() => startEditing()}
            onRunNow={() => void savedRoutine.runNow()}
            onDelete={() => void savedRoutine.remove()}
          />
        )}
        <TextScroll
          key={mode === 'detail' ? 'detail' : 'editor'}
          ref={scrollView}
          keyboardShouldPersistTaps="handled"
          keyboardDismissMode={dismissOnDrag}
          contentContainerStyle={[styles.body, column, { paddingBottom: bottom + 32 }]}
        >
          {routine && mode === 'detail' ? (
            <View style={styles.detail}>
              <RoutineDetail
                routine={routine}
                name={form.name}
                instructions={form.instructions}
                skipsConfirmations={form.skipConfirmations}
                busy={busy}
                error={editor.error || savedRoutine.error}
                onSkipConfirmations={(skipConfirmations) => editor.choose({ skipConfirmations })}
                onToggle={(active) => void savedRoutine.toggleActive(active)}
                onEditTime={() => startEditing({ atFrequency: true })}
                onRunNow={() => void savedRoutine.runNow()}
                onOpenResult={openResult}
              />
            </View>
          ) : (
            <RoutineEditor
              editor={editor}
              skillName={(task !== 'new' && task.skill_name) || ''}
              onFrequencyLayout={onFrequencyLayout}
            />
          )}
        </TextScroll>
        <DiscardSheet
          visible={isConfirmingDiscard}
          onDiscard={mode === 'editing' ? discardInvalid : cancel}
          onClose={() => setConfirmingDiscard(false)}
        />
        <EditConflictSheet
          visible={editor.hasConflict}
          onReplace={editor.replaceConflictingText}
          onClose={editor.closeConflict}
        />
      </View>
    </KeyboardModal>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  body: { paddingHorizontal: 16, paddingTop: 8 },
  detail: { gap: 16 },
});
