import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { WorkIconTile } from '@/files/icons/WorkIconTile';
import type { WorkIcon } from '@/files/icons/workIcons';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { MenuRow } from '@/ui/menu/MenuRow';
import type { MenuAnchor } from '@/ui/menu/menuPlacement';
import { ShimmerText } from '@/ui/text/ShimmerText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { DownloadButton } from './DownloadButton';
import { fileExtOf, fileKindGlyph, fileTitle } from './fileCardNames';

export const DOCUMENT_ICON = 'document-text-outline' satisfies IconName;

type FileCardRowProps = {
  name: string;
  /** Defaults to the extension of the name. */
  ext?: string | null;
  subtitle: string;
  compact?: boolean;
  /** Animates the subtitle while the file is being written or shared. */
  shimmer?: boolean;
  /** The file's own icon. Without it, `glyph` is shown, which defaults to one for the kind of file. */
  icon?: WorkIcon | null;
  glyph?: IconName | null;
  /** Replaces the icon. */
  leading?: ReactNode;
  onOpen?: () => void;
  onMenu?: (anchor: MenuAnchor) => void;
  onDownload?: () => Promise<boolean>;
  style?: StyleProp<ViewStyle>;
};

export function FileCardRow({
  name,
  ext,
  subtitle,
  compact = false,
  shimmer = false,
  icon = null,
  glyph,
  leading,
  onOpen,
  onMenu,
  onDownload,
  style,
}: FileCardRowProps) {
  const { colors } = useTheme();
  const extension = fileExtOf(name, ext);
  const title = fileTitle(name, extension);
  const styles = fileCardStyles;
  const subtitleStyle = [styles.sub, { color: colors.textDim }];
  return (
    <View
      style={[
        styles.card,
        compact && styles.cardCompact,
        // Without padding, so that the whole card can be tapped.
        styles.withoutPadding,
        { borderColor: colors.border, backgroundColor: colors.surface },
        style,
      ]}
    >
      <MenuRow
        accessibilityRole={onOpen ? 'button' : 'none'}
        disabled={!onOpen && !onMenu}
        onPress={onOpen}
        onMenu={onMenu}
        frameStyle={styles.frame}
        style={[styles.main, compact && styles.mainCompact]}
      >
        {leading ?? (
          <WorkIconTile
            icon={icon}
            size={compact ? 34 : 40}
            radius={compact ? 9 : 10}
            fallback={<CardTile icon={glyph ?? fileKindGlyph(extension)} compact={compact} />}
          />
        )}
        <View style={styles.text}>
          <Text
            numberOfLines={1}
            style={[styles.title, compact && styles.titleCompact, { color: colors.text }]}
          >
            {title}
          </Text>
          {shimmer ? (
            <ShimmerText style={subtitleStyle}>{subtitle}</ShimmerText>
          ) : (
            <Text numberOfLines={1} style={subtitleStyle}>
              {subtitle}
            </Text>
          )}
        </View>
      </MenuRow>
      {onDownload && <DownloadButton onDownload={onDownload} />}
    </View>
  );
}

export function CardTile({ icon, compact = false }: { icon: IconName; compact?: boolean }) {
  const { colors, scheme } = useTheme();
  const paper = {
    borderColor: colors.menuBorder,
    backgroundColor: scheme === 'dark' ? colors.surfaceAlt : '#fff',
  };
  return (
    <View style={[fileCardStyles.tileSlot, compact && fileCardStyles.tileSlotCompact]}>
      <View style={[fileCardStyles.tile, compact && fileCardStyles.tileCompact, paper]}>
        <Ionicons name={icon} size={16} color={colors.textDim} />
      </View>
    </View>
  );
}

export const fileCardStyles = StyleSheet.create({
  card: {
    width: '100%',
    maxWidth: 680,
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 12,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderRadius: 12,
    overflow: 'hidden',
  },
  cardCompact: { minHeight: 56, paddingVertical: 10, paddingHorizontal: 12 },
  withoutPadding: { gap: 0, paddingVertical: 0, paddingHorizontal: 0 },
  frame: { flex: 1, minWidth: 0, alignSelf: 'stretch' },
  main: {
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 12,
    paddingHorizontal: 14,
  },
  mainCompact: { paddingVertical: 10, paddingHorizontal: 12 },
  text: { flex: 1, minWidth: 0, gap: 2 },
  title: { fontSize: 16, lineHeight: 21, fontWeight: '500' },
  titleCompact: { fontSize: 14 },
  sub: { fontSize: 13, lineHeight: 18 },
  tileSlot: { width: 38, alignSelf: 'stretch', marginVertical: -12 },
  tileSlotCompact: { width: 32, marginVertical: -10 },
  tile: {
    position: 'absolute',
    top: 8,
    width: 38,
    height: 50,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: 6,
    transform: [{ rotate: '-6deg' }],
  },
  tileCompact: { top: 7, width: 32, height: 42 },
});
