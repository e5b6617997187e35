import { StyleSheet, View } from 'react-native';
import { ComputerPageHeader } from '@/computers/page-chrome/ComputerPageHeader';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { IconButton } from '@/ui/header/IconButton';
import { Text } from '@/ui/text/Text';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { SiteIcon } from '../SiteIcon';
import { siteHost } from '../siteHost';
import { AddressField } from './AddressField';
import type { BrowserSession } from './browserSession';
import { derivePage } from './pageState';
import { useControlBar } from './useControlBar';

type BrowserHeaderProps = { session: BrowserSession; title: string; onBack: () => void };

export function BrowserHeader({ session, title, onBack }: BrowserHeaderProps) {
  const { t } = useTranslation();
  const { state, commands } = session;
  const canSend = state.use((now) => derivePage(now).canSend);
  const address = state.use((now) => now.address);
  return (
    <ComputerPageHeader
      {...useControlBar(session)}
      title={title}
      onBack={onBack}
      onTitlePress={canSend ? commands.editAddress : undefined}
      titleHint={t('browser.urlPlaceholder')}
      editor={address !== null && <AddressField session={session} initialText={address} />}
      onCancelEdit={commands.leaveAddress}
    />
  );
}

/** The header of a mini app's browser. */
export function CompactHeader({ session, onBack }: Omit<BrowserHeaderProps, 'title'>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { state, commands } = session;
  const host = state.use(({ page }) => siteHost(page.url));
  const isActive = state.use(({ page }) => page.active === true);
  const canSend = state.use((now) => derivePage(now).canSend);
  const address = state.use((now) => now.address);
  const pill = [styles.pill, { backgroundColor: colors.surface }];
  return (
    <View style={styles.row}>
      <IconButton name="chevron-back" label={t('common.back')} onPress={onBack} />
      {address !== null ? (
        <View style={pill}>
          <AddressField session={session} initialText={address} />
        </View>
      ) : (
        <Touchable
          accessibilityLabel={t('browser.urlPlaceholder')}
          accessibilityState={{ disabled: !canSend }}
          disabled={!canSend}
          onPress={commands.editAddress}
          style={pill}
        >
          <SiteIcon host={host} size={18} />
          <Text numberOfLines={1} style={[styles.host, { color: host ? colors.text : colors.textDim }]}>
            {host || t(isActive ? 'browser.urlPlaceholder' : 'browser.closed')}
          </Text>
        </Touchable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    paddingHorizontal: space.md,
    paddingVertical: space.sm,
  },
  pill: {
    flex: 1,
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    borderRadius: radius.md,
    paddingHorizontal: space.md,
  },
  host: { flexShrink: 1, fontSize: 16, lineHeight: 22 },
});
