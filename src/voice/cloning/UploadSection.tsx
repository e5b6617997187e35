import { StyleSheet, View } from 'react-native';
import { humanSize } from '@/files/fileSize';
import type { PickedFile } from '@/files/pickedFile';
import { shownFileName } from '@/files/shownFileName';
import { useCopy } from '@/i18n/useCopy';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PillButton } from '@/ui/controls/PillButton';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CLONE_COPY } from './cloneCopy';
import { isVideoFile } from './cloneFile';

type UploadSectionProps = {
  file: PickedFile | null;
  error: string | null;
  working: boolean;
  onPick: () => void;
};

export function UploadSection({ file, error, working, onPick }: UploadSectionProps) {
  const { colors, ui } = useTheme();
  const copy = useCopy(CLONE_COPY);
  return (
    <View style={styles.section}>
      {file ? (
        <View style={[ui.card, styles.file]}>
          <Ionicons
            name={isVideoFile(file) ? 'videocam-outline' : 'musical-notes-outline'}
            size={22}
            color={colors.text}
          />
          <View style={styles.fill}>
            <Text numberOfLines={1} ellipsizeMode="middle" style={[styles.name, { color: colors.text }]}>
              {shownFileName(file.name)}
            </Text>
            {file.size !== undefined && (
              <Text style={[styles.hint, { color: colors.textDim }]}>{humanSize(file.size)}</Text>
            )}
          </View>
          <PillButton label={copy.replace} disabled={working} onPress={onPick} />
        </View>
      ) : (
        <Touchable
          accessibilityState={{ disabled: working }}
          disabled={working}
          onPress={onPick}
          style={[styles.choose, { borderColor: colors.borderHi }]}
        >
          <Ionicons name="cloud-upload-outline" size={28} color={colors.text} />
          <Text style={[styles.name, { color: colors.text }]}>{copy.choose}</Text>
          <Text style={[styles.hint, { color: colors.textDim }]}>{copy.chooseSub}</Text>
        </Touchable>
      )}
      <Text style={[styles.hint, { color: colors.textDim }]}>{copy.uploadHint}</Text>
      <ErrorLine text={error} />
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: 12 },
  file: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12 },
  fill: { flex: 1, minWidth: 0 },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '500' },
  hint: { fontSize: 14, lineHeight: 20 },
  choose: {
    minHeight: 150,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    padding: 16,
    borderRadius: radius.lg,
    borderWidth: 1.5,
    borderStyle: 'dashed',
  },
});
