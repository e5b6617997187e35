import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { chatImageUrl } from '@/api/addresses/mediaAddresses';
import { useCopy } from '@/i18n/useCopy';
import { CachedChatImage } from '@/render/media/CachedChatImage';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { cardStyles } from '../cardStyles';
import { PlatformTile } from './PlatformMark';
import type { PlatformCard, PlatformCardItem } from './platformCard';
import { faviconOf, type PlatformFacts, type PlatformFooterView } from './platformCardView';
import { PLATFORM_COPY } from './platformCopy';

type SourceMarkProps = { item: PlatformCardItem; meta: PlatformCard; facts: PlatformFacts };

export function SourceMark({ item, meta, facts }: SourceMarkProps) {
  const { colors } = useTheme();
  const [icon, setIcon] = useState<'loading' | 'loaded' | 'failed'>('loading');
  const address = chatImageUrl(faviconOf(item, facts));
  const loaded = icon === 'loaded';
  return (
    <View>
      {!loaded && <PlatformTile meta={meta} size={16} mark={9} />}
      {address !== '' && icon !== 'failed' && (
        <View
          style={
            loaded
              ? [styles.badge, { borderColor: colors.border, backgroundColor: colors.bg }]
              : styles.hidden
          }
        >
          <CachedChatImage
            uri={address}
            resizeMode="contain"
            onLoad={() => setIcon('loaded')}
            onError={() => setIcon('failed')}
            style={styles.icon}
          />
        </View>
      )}
    </View>
  );
}

type PlatformCardFooterProps = SourceMarkProps & {
  view: PlatformFooterView;
  onAuthor: () => void;
  /** Opens the post of a video, because taps on the video go to its player. */
  onSource?: () => void;
};

export function PlatformCardFooter({ view, onAuthor, onSource, ...mark }: PlatformCardFooterProps) {
  const { colors } = useTheme();
  const copy = useCopy(PLATFORM_COPY);
  const look = cardStyles(colors);
  const [avatarFailed, setAvatarFailed] = useState(false);
  const { name, stats, authorUrl } = view;
  if (!name && !stats && !onSource) return null;

  const avatar = chatImageUrl(view.authorImage);
  return (
    <View style={styles.footer}>
      <SourceMark {...mark} />
      {name !== '' && authorUrl !== '' && (
        <Touchable
          accessibilityRole="link"
          hitSlop={14}
          onPress={onAuthor}
          style={[styles.author, stats !== '' && styles.shortAuthor]}
        >
          {avatar !== '' && !avatarFailed && (
            <CachedChatImage uri={avatar} onError={() => setAvatarFailed(true)} style={styles.avatar} />
          )}
          <Text numberOfLines={1} style={[look.caption, styles.authorName, { color: colors.text }]}>
            {name}
          </Text>
        </Touchable>
      )}
      {name !== '' && authorUrl === '' && (
        <Text numberOfLines={1} style={[look.caption, styles.name, stats !== '' && styles.shortName]}>
          {name}
        </Text>
      )}
      <Text numberOfLines={1} style={[look.caption, styles.stats]}>
        {stats}
      </Text>
      {onSource && (
        <Touchable accessibilityRole="link" hitSlop={14} onPress={onSource}>
          <Text style={[look.caption, styles.source, { color: colors.accent }]}>{copy.source}</Text>
        </Touchable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  footer: {
    marginTop: 'auto',
    minHeight: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: space.md,
    paddingBottom: space.md,
  },
  badge: {
    width: 16,
    height: 16,
    borderRadius: 4,
    borderWidth: StyleSheet.hairlineWidth,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
  },
  hidden: { position: 'absolute', opacity: 0 },
  icon: { width: 12, height: 12, backgroundColor: 'transparent' },
  author: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 4 },
  avatar: { width: 16, height: 16, borderRadius: 8 },
  authorName: { flexShrink: 1 },
  name: { flexShrink: 1 },
  shortAuthor: { maxWidth: 92 },
  shortName: { maxWidth: 72 },
  stats: { flexGrow: 1, flexShrink: 1, textAlign: 'right' },
  source: { fontWeight: '600' },
});
