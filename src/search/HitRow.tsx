/*
 * Draws a search hit of any kind in one layout: a tile, a title with the found words marked, and a
 * subtitle if there is one. The kind of the hit decides what the tile shows and whether the title
 * is treated as a file name. A tap hands the whole hit back to the parent, which also says when to
 * show the spinner.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { shownFileName } from '@/files/shownFileName';
import { Marked } from '@/render/search-text/Marked';
import { centerSearchSnippet } from '@/render/search-text/searchSnippets';
import { skillIcon } from '@/skills/records/skill';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { ConnectorBrand } from '@/ui/icons/ConnectorBrand';
import { type IconName, Ionicons } from '@/ui/icons/Ionicons';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import type { SearchHit } from './ranking';

/**
 * Shared by brands, avatars and bordered glyphs, so that titles line up whatever the kind.
 */
const TILE = 48;

type HitRowProps = {
  hit: SearchHit;
  terms: readonly string[];
  /**
   * Adds a spinner and tells screen readers that the row is busy; it doesn't block taps.
   */
  isOpening: boolean;
  onOpen: (hit: SearchHit) => void;
};

/** Anything found that isn't a chat. */
export const HitRow = memo(function HitRow({ hit, terms, isOpening, onOpen }: HitRowProps) {
  const { colors } = useTheme();
  // May be an empty string, in which case the row has only its title.
  const { subtitle } = hit;
  const title = hit.kind === 'file' ? shownFileName(hit.title) : hit.title;
  return (
    <Touchable accessibilityState={{ busy: isOpening }} onPress={() => onOpen(hit)} style={styles.row}>
      <Tile hit={hit} />
      <View style={styles.texts}>
        <Marked numberOfLines={1} text={title} terms={terms} style={[styles.title, { color: colors.text }]} />
        {!!subtitle && (
          <Marked
            numberOfLines={1}
            text={centerSearchSnippet(subtitle, terms)}
            terms={terms}
            style={[styles.subtitle, { color: colors.textDim }]}
          />
        )}
      </View>
      {isOpening && <Spinner />}
    </Touchable>
  );
});

/**
 * The two excluded kinds have pictures of their own. The switch has no default, so a new kind in
 * `SearchHit` is a type error here until it gets a glyph.
 */
function glyphOf(hit: Exclude<SearchHit, { kind: 'connector' | 'friend' }>): IconName {
  switch (hit.kind) {
    case 'project':
      return 'folder-outline';
    case 'file':
      // `isImage` was worked out with the candidate, from the file's name or MIME type.
      return hit.isImage ? 'image-outline' : 'document-outline';
    case 'work':
      return 'apps-outline';
    case 'skill':
      return skillIcon(hit.item.icon);
    case 'routine':
      return 'alarm-outline';
  }
}

/**
 * The early returns also narrow the type of `hit` to what `glyphOf` accepts, so they have to come
 * before the glyph.
 */
function Tile({ hit }: { hit: SearchHit }) {
  const { colors } = useTheme();
  if (hit.kind === 'connector') return <ConnectorBrand brand={hit.item} size={TILE} radius={radius.md} />;
  if (hit.kind === 'friend') return <PersonAvatar name={hit.title} avatar={hit.item.avatar} size={TILE} />;
  return (
    <View style={[styles.tile, { borderColor: colors.border }]}>
      <Ionicons name={glyphOf(hit)} size={22} color={colors.textDim} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    paddingHorizontal: space.lg,
    paddingVertical: space.sm,
    outlineOffset: -2,
  },
  tile: {
    width: TILE,
    height: TILE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.md,
    borderWidth: 1,
  },
  texts: { flex: 1, minWidth: 0 },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '500' },
  subtitle: { fontSize: 14, lineHeight: 20 },
});
