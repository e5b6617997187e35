/*
 * Shows a bottom sheet in which the user picks a reason, may add details, and sends a report. The
 * chosen reason and the outcome are state of the form and vanish with it, while the details are a
 * stored draft named after the reported item. Submitting normalizes both into one report, runs
 * `onSubmit` through `attempt`, and on success locks the form and clears the draft. A failure
 * leaves everything in place, with an error line and a retry button.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  LONGEST_DETAILS,
  normalizeReportSubmission,
  REPORT_REASON_VALUES,
  type ReportReason,
  type ReportSubmission,
} from '@/api/records/reports';
import { isNotFound } from '@/api/request/apiError';
import { keepText, useKeptText } from '@/composer/drafts/useKeptText';
import { useTranslation } from '@/i18n/translation';
import { AccountButton } from '@/ui/controls/AccountButton';
import { arrowKeys } from '@/ui/controls/arrowKeys';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { Touchable } from '@/ui/controls/Touchable';
import { useAttempt } from '@/ui/controls/useAttempt';
import { formStyles } from '@/ui/forms/formStyles';
import { useFocusRing } from '@/ui/forms/useFocusRing';
import { Ionicons } from '@/ui/icons/Ionicons';
import { BottomSheet } from '@/ui/sheets/BottomSheet';
import { Text, TextInput } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

type ReportSheetProps = {
  visible: boolean;
  /** Id of what is reported. Unsent details reappear in the next report with the same id. */
  about: string | undefined;
  onClose: () => void;
  /**
   * A rejection marks the report as failed. The resolved value isn't used: null counts as sent
   * too.
   */
  onSubmit: (report: ReportSubmission) => Promise<unknown>;
};

export default function ReportSheet({ visible, onClose, ...report }: ReportSheetProps) {
  return (
    <BottomSheet visible={visible} onClose={onClose}>
      {/* The form unmounts with the sheet, so that a late response doesn't reach the next report. */}
      <ReportForm {...report} onClose={onClose} />
    </BottomSheet>
  );
}

function ReportForm({ about, onClose, onSubmit }: Omit<ReportSheetProps, 'visible'>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { ring, listeners } = useFocusRing();
  // Null until a row is chosen. The submit button stays disabled for that long.
  const [reason, setReason] = useState<ReportReason | null>(null);
  // For the item `post` this gives `report:post`, so a draft for `comment` is kept apart from it.
  const draftName = `report:${about}`;
  const [typed, setDetails] = useKeptText(draftName);
  // With no stored draft the field still needs a string to stay controlled.
  const details = typed ?? '';
  const [isSent, setSent] = useState(false);
  // Turns a failure into the text to show: content that no longer exists gets its own message,
  // everything else the general one.
  const { busy, error, setError, attempt } = useAttempt((failure) =>
    t(isNotFound(failure) ? 'errors.notFound' : 'report.failed'),
  );
  // Locked while sending, so that the screen matches what was sent, and still locked after
  // success, when only the Done button is left to press.
  const canEdit = !busy && !isSent;

  // Stops without marking the report as sent when there is nothing valid to send or when the
  // attempt fails. In both cases the draft stays stored, so the text survives closing the sheet.
  const submit = async () => {
    const report = normalizeReportSubmission(reason, details);
    if (!report || !(await attempt(() => onSubmit(report)))) return;
    setSent(true);
    // Clears only the stored text: the field keeps showing it until the sheet is closed.
    keepText(draftName, null);
  };
  // `busy` is checked first, so a retry shows the sending label even if the old error is still
  // set. Example: a failed report shows Retry, and choosing another reason clears the error and
  // brings back Submit.
  const label = busy ? t('report.submitting') : error ? t('common.retry') : t('report.submit');
  return (
    <View style={styles.form}>
      <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
        {t('report.title')}
      </Text>
      <View
        {...arrowKeys}
        accessibilityRole="radiogroup"
        style={[styles.reasons, { borderColor: colors.border }]}
      >
        {REPORT_REASON_VALUES.map((value, index) => (
          <ReasonRow
            key={value}
            label={t(`report.reasons.${value}`)}
            checked={value === reason}
            first={index === 0}
            disabled={!canEdit}
            onChoose={() => {
              // The error spoke of the report as it was. Clearing it on a change also turns the
              // button's label back from Retry to Submit.
              setReason(value);
              setError(null);
            }}
          />
        ))}
      </View>
      <TextInput
        {...listeners}
        multiline
        value={details}
        onChangeText={(text) => {
          // Goes to the stored draft as well, so text typed here is found again after the sheet
          // has been closed without sending.
          setDetails(text);
          setError(null);
        }}
        editable={canEdit}
        maxLength={LONGEST_DETAILS}
        placeholder={t('report.details')}
        accessibilityLabel={t('report.details')}
        placeholderTextColor={colors.textFaint}
        style={[formStyles(colors).box, styles.details, { color: colors.text }, ring]}
      />
      <ErrorLine text={error} style={styles.outcome} />
      {isSent && (
        <Text accessibilityRole="alert" style={[styles.outcome, { color: colors.success }]}>
          {t('report.submitted')}
        </Text>
      )}
      {isSent ? (
        <AccountButton label={t('common.done')} onPress={onClose} />
      ) : (
        <AccountButton label={label} disabled={busy || !reason} onPress={() => void submit()} />
      )}
    </View>
  );
}

type ReasonRowProps = {
  label: string;
  checked: boolean;
  first: boolean;
  disabled: boolean;
  onChoose: () => void;
};

/**
 * One row of the radio group. It holds no state: the form decides which row is checked, and
 * `label` serves as both the visible text and the accessible name. Every row but the first draws a
 * line above itself, so n rows have n - 1 dividers and none doubles the group's border.
 */
function ReasonRow({ label, checked, first, disabled, onChoose }: ReasonRowProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityRole="radio"
      accessibilityLabel={label}
      accessibilityState={{ checked, disabled }}
      disabled={disabled}
      onPress={onChoose}
      style={[styles.reason, !first && [styles.line, { borderTopColor: colors.border }]]}
    >
      <Text style={[styles.label, { color: colors.text }]}>{label}</Text>
      <Ionicons
        name={checked ? 'radio-button-on' : 'radio-button-off'}
        size={20}
        color={checked ? colors.text : colors.textDim}
      />
    </Touchable>
  );
}

/**
 * `reasons` cuts off whatever leaves its rounded border, so `reason` draws its outline 2 points
 * inside the row, where it stays visible.
 */
const styles = StyleSheet.create({
  form: { gap: 12 },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '600' },
  reasons: { borderWidth: StyleSheet.hairlineWidth, borderRadius: radius.md, overflow: 'hidden' },
  reason: {
    minHeight: 46,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    outlineOffset: -2,
  },
  line: { borderTopWidth: StyleSheet.hairlineWidth },
  label: { flex: 1, fontSize: 16, lineHeight: 22 },
  details: { minHeight: 92, maxHeight: 150, fontSize: 16, textAlignVertical: 'top' },
  outcome: { marginBottom: 0, fontSize: 14, lineHeight: 20 },
});
