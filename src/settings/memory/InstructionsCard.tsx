/*
 * Lets the user edit the global instructions of an account. The card loads the saved text, and the
 * form keeps the user's draft beside it through `useTextReplacement`. On saving, `onSave` calls
 * back with the text that the server has now, and the form either agrees to replace it or opens
 * the conflict sheet. There the user can join the two texts or replace the server's text after
 * all.
 */
import { useQuery } from '@tanstack/react-query';
import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { useLeaveGuard } from '@/auth/profile/useLeaveGuard';
import { EditConflictNote, EditConflictSheet } from '@/composer/drafts/EditConflict';
import { useTextReplacement } from '@/composer/drafts/useTextReplacement';
import { useTranslation } from '@/i18n/translation';
import { PillButton } from '@/ui/controls/PillButton';
import { MAX_FIELD_HEIGHT } from '@/ui/forms/formStyles';
import { useFocusRing } from '@/ui/forms/useFocusRing';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { SettingsGroup } from '@/ui/pages/SettingsGroup';
import { settingsLayout } from '@/ui/pages/SettingsScreen';
import { DiscardSheet } from '@/ui/sheets/DiscardSheet';
import { Text, TextInput } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { instructionsKey } from './memoryCache';

/**
 * Given to both the input and `useTextReplacement`, so that the two work with the same limit.
 */
const MAX_LENGTH = 3000;

type InstructionsCardProps = {
  ownerId: string;
  /** Whether everything above the card has loaded or failed, so that the card won't move any more. */
  isPageFetched: boolean;
  /** The page already shows a failure with a retry button, so the card shows none. */
  hasPageFailed: boolean;
  /**
   * Disables the save button but leaves the field editable, whereas `saving` locks the field.
   */
  busy: boolean;
  saving: boolean;
  /** `mayReplace` gets the text that the server has now. If it returns false, nothing is saved. */
  onSave: (text: string, mayReplace: (saved: string) => boolean) => Promise<boolean>;
};

/**
 * `memo` skips a render only if all props are unchanged, so it helps only when the parent passes
 * the same `onSave` function each time.
 */
export const InstructionsCard = memo(function InstructionsCard(props: InstructionsCardProps) {
  const { ownerId, isPageFetched, hasPageFailed } = props;
  // Stands before the early return, so loading begins while the card is still hidden.
  const query = useQuery({
    queryKey: instructionsKey(ownerId),
    queryFn: ({ signal }) => api.getGlobalInstructions({ ownerId, signal }),
  });
  if (!isPageFetched) return null;
  // Data is checked before failure: if a later reload fails, the form stays with what the user has
  // typed. Missing instructions count as an empty text.
  if (query.data) return <InstructionsForm {...props} saved={query.data.instructions ?? ''} />;
  return (
    !hasPageFailed && (
      <View style={[settingsLayout.inset, styles.card]}>
        <QueryFeedback query={query} />
      </View>
    )
  );
});

function InstructionsForm({ busy, saving, onSave, saved }: InstructionsCardProps & { saved: string }) {
  const { t } = useTranslation();
  const { colors, font } = useTheme();
  const { ring, listeners } = useFocusRing();
  const replacement = useTextReplacement({
    draftPrefix: 'global-instructions',
    saved,
    maxLength: MAX_LENGTH,
  });
  const { text, write, forget, noteSent, hasConflict } = replacement;
  const [showsConflict, setShowsConflict] = useState(false);
  // Spaces at either end don't count as a change. If `Be brief` is saved and the user adds a
  // space, the save button stays disabled, although the field still writes the draft. The draft is
  // dropped as soon as the typed text equals the saved one exactly.
  const isChanged = text.trim() !== saved.trim();
  const guard = useLeaveGuard({ dirty: isChanged, busy: saving });

  // The decision is made on the server's present text, since `saved` may be older.
  const save = async (mayReplace: (saved: string) => boolean) => {
    const isSaved = await onSave(text, (savedNow) => {
      const willBeSent = mayReplace(savedNow);
      // Noted only once the replacement has been agreed to, so a save stopped by a conflict isn't
      // recorded as sent.
      if (willBeSent) noteSent();
      return willBeSent;
    });
    // After a refused or failed save, the draft must remain, or the user's text would be lost.
    if (isSaved) forget();
  };
  // The check behind the ordinary save button. Replacing from the conflict sheet passes `() =>
  // true` instead, because this check could find the same conflict and ask again.
  const unlessChangedElsewhere = (savedNow: string) => {
    const isChangedElsewhere = hasConflict(savedNow);
    // Set in both cases, so a save that finds no conflict also closes a sheet left open.
    setShowsConflict(isChangedElsewhere);
    return !isChangedElsewhere;
  };
  return (
    <SettingsGroup padded style={styles.card}>
      <Text accessibilityRole="header" aria-level={2} style={font.bodyStrong}>
        {t('memory.instructionsTitle')}
      </Text>
      <Text style={[styles.hint, { color: colors.textDim }]}>{t('memory.instructionsHint')}</Text>
      <EditConflictNote replacement={replacement} style={styles.hint} />
      <TextInput
        {...listeners}
        multiline
        value={text}
        onChangeText={(typed) => (typed === saved ? forget() : write(typed))}
        editable={!saving}
        maxLength={MAX_LENGTH}
        placeholder={t('memory.instructionsPlaceholder')}
        placeholderTextColor={colors.textFaint}
        accessibilityLabel={t('memory.instructionsTitle')}
        style={[styles.field, { color: colors.text, borderColor: colors.border }, ring]}
      />
      <View style={styles.actions}>
        <PillButton
          primary
          label={t('memory.instructionsSave')}
          loading={saving}
          disabled={!isChanged || busy}
          onPress={() => void save(unlessChangedElsewhere)}
        />
      </View>
      <EditConflictSheet
        visible={showsConflict}
        onJoin={replacement.join}
        onReplace={() => void save(() => true)}
        onClose={() => setShowsConflict(false)}
      />
      <DiscardSheet
        visible={guard.asking}
        onDiscard={() => {
          // Discarding means dropping the draft, and that is done here before the guard lets the
          // user leave.
          forget();
          guard.leave();
        }}
        onClose={guard.stay}
      />
    </SettingsGroup>
  );
}

const styles = StyleSheet.create({
  card: { marginTop: 22 },
  hint: { marginTop: 4, fontSize: 14, lineHeight: 20 },
  field: {
    minHeight: 96,
    maxHeight: MAX_FIELD_HEIGHT,
    marginTop: 12,
    padding: 12,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: radius.md,
    fontSize: 16,
    lineHeight: 24,
    textAlignVertical: 'top',
  },
  actions: { marginTop: 12, flexDirection: 'row', justifyContent: 'flex-end' },
});
