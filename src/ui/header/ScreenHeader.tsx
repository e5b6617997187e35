import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/translation';
import { BannerSpace, HEADER_HEIGHT } from '@/ui/layout/bannerSpace';
import { SheetHeading } from '@/ui/sheets/SheetHeading';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { IconButton } from './IconButton';
import { PageHeading } from './PageHeading';
import { useGoBack } from './useGoBack';

type ScreenHeaderProps = {
  title?: string;
  center?: ReactNode;
  /** Fills the bar from the back button on: a search field, or the author of a post. */
  search?: ReactNode;
  left?: ReactNode;
  right?: ReactNode;
  /** `right` is a single round button, which leaves more room for the title. */
  oneButton?: boolean;
  onBack?: () => void;
  showBack?: boolean;
  divider?: boolean;
  titleAlign?: 'center' | 'left';
  /** Modals don't show the banner about a lost connection, so their headers leave no space for the banner. */
  inModal?: boolean;
};

export function ScreenHeader({
  title,
  center,
  search,
  left,
  right,
  oneButton = false,
  onBack,
  showBack = true,
  divider = true,
  titleAlign = 'center',
  inModal = false,
}: ScreenHeaderProps) {
  const { colors, font } = useTheme();
  const compact = titleAlign === 'left' || !!search;
  const Heading = inModal ? SheetHeading : PageHeading;
  const slotWidth = right && !oneButton ? TWO_BUTTONS_WIDTH : ONE_BUTTON_WIDTH;
  return (
    <>
      <View style={[styles.bar, divider && [styles.divider, { borderBottomColor: colors.border }]]}>
        <View style={[styles.slot, { minWidth: compact ? ONE_BUTTON_WIDTH : slotWidth }]}>
          {showBack ? <BackButton onBack={onBack} /> : left}
        </View>
        {search || center ? (
          <View style={[styles.middle, !!search && styles.search]}>{search || center}</View>
        ) : title ? (
          <Heading numberOfLines={2} style={[font.title, styles.title, { textAlign: titleAlign }]}>
            {title}
          </Heading>
        ) : (
          <View style={styles.title} />
        )}
        <View style={[styles.slot, styles.right, !compact && { minWidth: slotWidth }]}>{right}</View>
      </View>
      {!inModal && <BannerSpace />}
    </>
  );
}

function BackButton({ onBack }: { onBack?: () => void }) {
  const { t } = useTranslation();
  const goBack = useGoBack();
  return (
    <IconButton name="chevron-back" label={t('common.back')} onPress={onBack ? () => onBack() : goBack} />
  );
}

const TWO_BUTTONS_WIDTH = 80;
const ONE_BUTTON_WIDTH = 44;

const styles = StyleSheet.create({
  bar: {
    minHeight: HEADER_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    paddingVertical: space.xs,
    paddingHorizontal: space.md,
  },
  divider: { borderBottomWidth: StyleSheet.hairlineWidth },
  slot: { flexDirection: 'row', alignItems: 'center' },
  right: { justifyContent: 'flex-end', gap: space.sm },
  middle: { flex: 1, minWidth: 0, alignItems: 'center', justifyContent: 'center' },
  search: { flexDirection: 'row', justifyContent: 'flex-start', marginHorizontal: space.xs },
  title: { flex: 1, minWidth: 0, marginHorizontal: space.xs, fontSize: 17, fontWeight: '600' },
});
