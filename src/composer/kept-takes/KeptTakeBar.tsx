import { StyleSheet, View } from 'react-native';
import { ComposerIconButton } from '@/composer/controls/ComposerButtons';
import type { KeptTake } from '@/composer/drafts/composerDrafts';
import { keptTakeHint } from '@/composer/drafts/keptTakes';
import { clockTime } from '@/files/sent/sentFiles';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { KEPT_TAKE_COPY } from './keptTakeCopy';

type KeptTakeBarProps = { take: KeptTake; busy: boolean; onRetry: () => void; onDelete: () => void };

export function KeptTakeBar({ take, busy, onRetry, onDelete }: KeptTakeBarProps) {
  const { t } = useTranslation();
  const copy = useCopy(KEPT_TAKE_COPY);
  const { colors, ui } = useTheme();
  const isUntried = take.untriedSec != null;
  const action = isUntried ? copy.toText : t('common.retry');
  return (
    <View style={[ui.card, styles.bar]}>
      <Ionicons name="mic-outline" size={18} color={colors.textDim} />
      <Text accessibilityLiveRegion="polite" style={[styles.hint, { color: colors.text }]}>
        {isUntried ? copy.recorded(clockTime(take.untriedSec)) : t(keptTakeHint(take))}
      </Text>
      <Touchable
        accessibilityLabel={action}
        accessibilityState={{ busy, disabled: busy }}
        disabled={busy}
        hitSlop={8}
        onPress={onRetry}
        style={styles.retry}
      >
        {busy ? <Spinner /> : <Text style={[styles.retryText, { color: colors.selected }]}>{action}</Text>}
      </Touchable>
      <ComposerIconButton accessibilityLabel={t('common.delete')} onPress={onDelete}>
        <Ionicons name="close" size={18} color={colors.textDim} />
      </ComposerIconButton>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    paddingLeft: space.md,
    paddingRight: space.xs,
    paddingVertical: 0,
    marginBottom: space.sm,
  },
  hint: { flex: 1, paddingVertical: 6, fontSize: 14, lineHeight: 20 },
  retry: { minWidth: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  retryText: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
