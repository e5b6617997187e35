import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { IconButton } from '@/ui/header/IconButton';
import { useGoBack } from '@/ui/header/useGoBack';
import { BannerSpace, HEADER_HEIGHT } from '@/ui/layout/bannerSpace';
import { Text } from '@/ui/text/Text';
import { pageSurfaces } from '@/ui/theme/palettes';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ActionCapsule, type ComputerPageAction, type ComputerPageStatus } from './ActionCapsule';
import { StatusDot } from './StatusDot';

type ComputerPageHeaderProps = {
  title: string;
  status: ComputerPageStatus | null;
  /** Host of the website that is shown. */
  host?: string;
  onTitlePress?: () => void;
  /** Tells screen readers what pressing the title does. */
  titleHint?: string;
  onBack?: () => void;
  /** A text field that replaces title and buttons while the user edits the address. */
  editor?: ReactNode;
  onCancelEdit?: () => void;
  action: ComputerPageAction | null;
};

export function ComputerPageHeader(props: ComputerPageHeaderProps) {
  const { editor, onCancelEdit } = props;
  return (
    <>
      <View style={styles.bar}>
        {editor ? <Editor onCancel={onCancelEdit}>{editor}</Editor> : <Columns {...props} />}
      </View>
      <BannerSpace />
    </>
  );
}

function Editor({ children, onCancel }: { children: ReactNode; onCancel?: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <>
      <View style={[styles.field, { backgroundColor: pageSurfaces(colors).card }]}>{children}</View>
      <Touchable hitSlop={4} onPress={onCancel} style={styles.cancel}>
        <Text style={{ fontSize: 16, color: colors.text }}>{t('common.cancel')}</Text>
      </Touchable>
    </>
  );
}

function Columns({ title, status, host, onTitlePress, titleHint, onBack, action }: ComputerPageHeaderProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const goBack = useGoBack();
  const line = status ? [status.label, host].filter(Boolean).join(' · ') : '';
  return (
    <>
      <View style={styles.lead}>
        <IconButton name="chevron-back" label={t('common.back')} onPress={() => (onBack ?? goBack)()} />
        {/* As wide as the other side, so that the title is centred. */}
        {action && <ActionCapsule ghost action={action} />}
      </View>
      <Touchable
        disabled={!onTitlePress}
        accessibilityRole={onTitlePress ? 'button' : 'header'}
        accessibilityHint={onTitlePress && titleHint}
        hitSlop={6}
        onPress={onTitlePress}
        style={styles.title}
      >
        <Text
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.8}
          style={[styles.name, { color: colors.text }]}
        >
          {title}
        </Text>
        {status && line !== '' && (
          <View style={styles.status}>
            <StatusDot tone={status.tone} />
            <Text numberOfLines={1} style={[styles.line, { color: colors.textDim }]}>
              {line}
            </Text>
          </View>
        )}
      </Touchable>
      <View style={styles.trail}>{action && <ActionCapsule action={action} />}</View>
    </>
  );
}

const styles = StyleSheet.create({
  bar: {
    minHeight: HEADER_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    paddingHorizontal: space.md,
  },
  // Only this side shrinks, because a title that lost even a fraction of a point would be cut off.
  // When both sides together are wider than the bar, Yoga shrinks nothing and the button leaves the screen:
  // `maxWidth` prevents that for long labels and large text.
  lead: { minWidth: 44, maxWidth: '30%', flexShrink: 100_000, alignItems: 'flex-start' },
  title: {
    flexGrow: 1,
    flexShrink: 1,
    minWidth: 0,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
  trail: { minWidth: 44, flexShrink: 0, alignItems: 'flex-end' },
  name: { maxWidth: '100%', fontSize: 17, lineHeight: 21, fontWeight: '600', textAlign: 'center' },
  status: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: 6 },
  line: { flexShrink: 1, fontSize: 13, lineHeight: 17 },
  field: {
    flex: 1,
    height: 40,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    borderRadius: radius.md,
    paddingHorizontal: space.md,
  },
  cancel: { minHeight: 44, justifyContent: 'center' },
});
