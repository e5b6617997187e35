/*
 * Shows sheets of each kind: bottom sheets, confirmations, prompts, a long list and a full-screen
 * page. Nearly all follow one pattern, in which `OpenSheetButton` owns the open flag and hands
 * `visible` and `onClose` to the sheet drawn inside it. State that must outlast a closing, such as
 * a ticked box or a saved name, is kept outside the sheet. The rename sample adds a pretend save
 * that fails first and then succeeds.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { PillButton } from '@/ui/controls/PillButton';
import { PromptSheet } from '@/ui/forms/PromptSheet';
import { SheetMenu } from '@/ui/menu/SheetMenu';
import { useToast } from '@/ui/notices/useToast';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { BottomSheet } from '@/ui/sheets/BottomSheet';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { SheetHeader, sheetStyles, useSheetPadding } from '@/ui/sheets/SheetHeader';
import { StableModal } from '@/ui/sheets/StableModal';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CardListSample } from './CardListSample';
import { OpenSheetButton } from './OpenSheetButton';
import { Sample } from './Sample';

/**
 * In the short sheet a second `OpenSheetButton` is nested in the first, so the menu has its own
 * open flag. The menu's single item calls the outer `sheet.onClose`, not the menu's, and so closes
 * the sheet beneath it. In the confirmation with three actions, each action that closes does so
 * through its own `onPress`, while the disabled one is there for its look.
 */
export function SheetsSection() {
  const { t } = useTranslation();
  const toast = useToast();
  // Held here and not in the sheet, so the tick is still set when the confirmation is closed and
  // opened again.
  const [checked, setChecked] = useState(false);
  // Twelve copies of one text, numbered from "1. " to "12. ". The numbers keep the strings
  // distinct, which `Lines` needs because it uses the text as the key. The short sheets take the
  // first two, and the confirmation with three actions joins all twelve with line breaks.
  const paragraphs = Array.from({ length: 12 }, (_, line) => `${line + 1}. ${t('app.updateFirstInstall')}`);
  return (
    <>
      <Sample title="BottomSheet" row>
        <OpenSheetButton label="short">
          {(sheet) => (
            <BottomSheet {...sheet} label={t('app.updateSubtitle')}>
              <Lines texts={paragraphs.slice(0, 2)} />
              <View style={styles.buttons}>
                <PillButton
                  label={t('common.save')}
                  onPress={() => toast.success(t('memory.saved'))}
                  primary
                />
                <OpenSheetButton label={t('common.more')}>
                  {(menu) => (
                    <SheetMenu {...menu} items={[{ label: t('common.close'), onPress: sheet.onClose }]} />
                  )}
                </OpenSheetButton>
              </View>
            </BottomSheet>
          )}
        </OpenSheetButton>
        <OpenSheetButton label="long">
          {(sheet) => (
            <BottomSheet {...sheet} label={t('app.updateSubtitle')}>
              <Lines texts={paragraphs} />
            </BottomSheet>
          )}
        </OpenSheetButton>
        <OpenSheetButton label="card">
          {(sheet) => (
            <BottomSheet
              {...sheet}
              label={t('app.updateSubtitle')}
              variant="card"
              scrollable={false}
              showClose={false}
            >
              <Lines texts={paragraphs.slice(0, 2)} />
            </BottomSheet>
          )}
        </OpenSheetButton>
      </Sample>
      <Sample title="ConfirmSheet" row>
        <OpenSheetButton label="delete">
          {(sheet) => (
            <ConfirmSheet
              {...sheet}
              title={t('select.deleteProjects', { count: 3 })}
              message={t('select.deleteProjectsBody')}
              confirmLabel={t('common.delete')}
              onConfirm={() => toast.success(t('common.deleted'))}
            />
          )}
        </OpenSheetButton>
        <OpenSheetButton label="tick box">
          {(sheet) => (
            <ConfirmSheet
              {...sheet}
              title={t('app.updateSubtitle')}
              check={{ checked, onChange: setChecked, label: t('app.updateBackground') }}
              confirmLabel={t('app.updateInstallAction')}
              destructive={false}
              onConfirm={() => afterSheetClose(() => toast.info(t('app.updateDownloadingPlain')))}
            />
          )}
        </OpenSheetButton>
        <OpenSheetButton label="three actions">
          {({ visible, onClose }) => (
            <ConfirmSheet
              visible={visible}
              onClose={onClose}
              message={paragraphs.join('\n')}
              actions={[
                { label: t('common.cancel'), onPress: onClose },
                { label: t('common.rename'), onPress: onClose, disabled: true },
                { label: t('common.save'), onPress: onClose, primary: true },
              ]}
            />
          )}
        </OpenSheetButton>
      </Sample>
      <Sample title="PromptSheet" row>
        <RenameSample />
        <OpenSheetButton label="suggestions">
          {(sheet) => (
            <PromptSheet
              {...sheet}
              title={t('common.search')}
              subtitle={t('app.updateSubtitle')}
              placeholder={t('common.search')}
              icon="search-outline"
              chips={[t('tabs.messages'), t('tabs.community'), t('tabs.discover'), t('tabs.files')]}
              allowEmpty
              onSubmit={sheet.onClose}
            />
          )}
        </OpenSheetButton>
      </Sample>
      <Sample title="A long list in a card" row>
        <OpenSheetButton label="hour">{(sheet) => <CardListSample {...sheet} />}</OpenSheetButton>
      </Sample>
      <Sample title="Full-screen sheet" row>
        <OpenSheetButton label="open">{(sheet) => <PageSheet {...sheet} />}</OpenSheetButton>
      </Sample>
    </>
  );
}

/**
 * Acts out a rename that needs two tries. Starting from "Atlas", submit "Boreas": `attempt` goes
 * from "none" to "saving", and after 800 ms to "failed", with the name unchanged and the sheet
 * still open. Submit again: it goes to "saving", then "none", the name becomes "Boreas" and the
 * sheet closes.
 */
function RenameSample() {
  const { t } = useTranslation();
  const [name, setName] = useState('Atlas');
  // "saving" makes the prompt busy and "failed" gives it an error text. One value with three
  // states means the prompt can't be busy and show an error at once.
  const [attempt, setAttempt] = useState<'none' | 'saving' | 'failed'>('none');
  return (
    <OpenSheetButton label="rename">
      {({ visible, onClose }) => (
        <PromptSheet
          visible={visible}
          title={t('common.rename')}
          initialValue={name}
          confirmLabel={t('common.save')}
          busy={attempt === 'saving'}
          error={attempt === 'failed' ? t('errors.network') : undefined}
          onClose={() => {
            // Dismissing the prompt after a failure clears the error, so the next opening starts
            // without it and its first submit fails again.
            setAttempt('none');
            onClose();
          }}
          onSubmit={(text) => {
            // Read before the state changes: a submit from "none" is the one that fails, and one
            // from "failed" goes through. The timer's callback uses this stored answer, because by
            // then the state has moved on to "saving".
            const fails = attempt === 'none';
            setAttempt('saving');
            // Stands in for a request to a server, leaving the busy state on screen for 800 ms.
            setTimeout(() => {
              setAttempt(fails ? 'failed' : 'none');
              // Leaving here keeps the sheet open, so the text can be submitted again, and keeps
              // the old name.
              if (fails) return;
              // The saved name becomes `initialValue` for the next opening.
              setName(text);
              // This is the `onClose` from `OpenSheetButton`, which only hides the sheet. It
              // doesn't run the reset in the prompt's own `onClose` above, so the state has to be
              // set to "none" before this point.
              onClose();
            }, 800);
          }}
        />
      )}
    </OpenSheetButton>
  );
}

/**
 * Builds a page directly on `StableModal`, so it must bring what a sheet needs itself: a
 * background, the header and the padding from `useSheetPadding`. The padding comes last in the
 * style list and so wins over the styles before it. Close and save both just close.
 */
function PageSheet({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const padding = useSheetPadding();
  return (
    <StableModal visible={visible} animationType="slide" onRequestClose={onClose}>
      <View style={[styles.page, { backgroundColor: colors.bg }, padding]}>
        <SheetHeader
          title={t('common.rename')}
          left={{ label: t('common.close'), icon: 'close', onPress: onClose }}
          right={{ label: t('common.save'), strong: true, onPress: onClose }}
        />
        <Text style={[sheetStyles.hint, { color: colors.textDim }]}>{t('app.updateSubtitle')}</Text>
        <View style={[sheetStyles.rule, { backgroundColor: colors.border }]} />
        <Text style={[sheetStyles.body, { color: colors.text }]}>{t('app.updateFailed')}</Text>
      </View>
    </StableModal>
  );
}

/**
 * Returns an array without a wrapper, so each text is a direct child of the sheet. The text is
 * also the key, so two equal strings in one list would clash.
 */
function Lines({ texts }: { texts: readonly string[] }) {
  const { font } = useTheme();
  return texts.map((text) => (
    <Text key={text} style={[font.body, styles.line]}>
      {text}
    </Text>
  ));
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  line: { marginBottom: 12 },
  buttons: { flexDirection: 'row', gap: 8 },
});
