/*
 * Draws the header of a detail page in two states: the plain title while loading, then an empty
 * bar that gains the name and a divider once the page has scrolled.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { ScreenHeader } from '@/ui/header/ScreenHeader';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type DetailHeaderProps = {
  /** The kind of page, shown while the content is loading. */
  title: string;
  /**
   * Only undefined means loading; an empty name already counts as loaded.
   */
  name?: string;
  hasScrolled: boolean;
  /**
   * Left out while loading, because the header without a name does not receive it.
   */
  right?: ReactNode;
};

export function DetailHeader({ title, name, hasScrolled, right }: DetailHeaderProps) {
  const { font } = useTheme();
  if (name === undefined) return <ScreenHeader title={title} titleAlign="left" divider={false} />;
  return (
    <ScreenHeader
      titleAlign="left"
      divider={hasScrolled}
      right={right}
      center={
        hasScrolled && (
          <Text aria-hidden numberOfLines={1} style={[font.title, styles.name]}>
            {name}
          </Text>
        )
      }
    />
  );
}

const styles = StyleSheet.create({
  name: { alignSelf: 'stretch', marginHorizontal: 4, fontSize: 17, fontWeight: '600' },
});
