/*
 * Draws the search field with a round close button beside it. The text belongs to the parent; the
 * bar itself only works out its distance from the bottom edge and how to leave the page.
 */
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/translation';
import { keyboard } from '@/platform/screen/keyboard';
import { Touchable } from '@/ui/controls/Touchable';
import { SearchField } from '@/ui/header/SearchField';
import { useGoBack } from '@/ui/header/useGoBack';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useKeyboardVisible } from '@/ui/keyboard/keyboardState';
import { useColumn } from '@/ui/layout/contentColumn';
import { pageSurfaces } from '@/ui/theme/palettes';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';

/**
 * Keeps the bar off the edge on screens that have no bottom inset.
 */
const MIN_BOTTOM_MARGIN = 10;

type SearchBarProps = { value: string; onChangeText: (text: string) => void };

export function SearchBar({ value, onChangeText }: SearchBarProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const column = useColumn();
  // The inset is ignored while the keyboard is visible. With an inset of 34 the margin is 34
  // without the keyboard and 10 with it; with an inset of 0 it is 10 both times.
  const bottomMargin = useKeyboardVisible() ? MIN_BOTTOM_MARGIN : Math.max(bottom, MIN_BOTTOM_MARGIN);
  const goBack = useGoBack();
  // The field takes the focus when it appears, so the keyboard is usually open here; it is
  // dismissed before the page goes away.
  const close = () => {
    keyboard.dismiss();
    goBack();
  };
  return (
    <View style={[styles.bar, column, { paddingBottom: bottomMargin }]}>
      <View style={styles.field}>
        <SearchField
          autoFocus
          floating
          value={value}
          onChangeText={onChangeText}
          placeholder={t('search.placeholder')}
        />
      </View>
      <Touchable
        rippleBorderless
        accessibilityLabel={t('common.close')}
        onPress={close}
        style={[styles.close, { backgroundColor: pageSurfaces(colors).card }]}
      >
        <Ionicons name="close" size={24} color={colors.text} />
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    paddingHorizontal: space.lg,
    paddingTop: space.sm,
  },
  field: { flex: 1, minWidth: 0 },
  close: {
    width: 54,
    height: 54,
    borderRadius: 27,
    alignItems: 'center',
    justifyContent: 'center',
    boxShadow: '0 8px 24px rgba(0,0,0,0.1)',
  },
});
