import { useQuery } from '@tanstack/react-query';
import { memo, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { isTemporaryFailure } from '@/api/request/apiError';
import { getCachedPlatformCard, loadCachedPlatformCard } from '@/conversations/transcript/platformCards';
import type { CitePageSet } from '@/render/citations/citePages';
import { Spinner } from '@/ui/controls/Spinner';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { InlinePlatformCard } from './InlinePlatformCard';
import { InlinePlatformGallery } from './InlinePlatformGallery';
import { type PlatformEntry, platformEntries } from './platformCard';
import { sourcePages } from './platformSources';

type InlinePlatformArtifactProps = {
  artifactId: string;
  /** What the reply says on the basis of these results. */
  context?: string;
  onOpenSource?: (pages: CitePageSet) => void;
};

/** Search results embedded at one point of a reply's text. Renders nothing if they can't be loaded. */
export const InlinePlatformArtifact = memo((props: InlinePlatformArtifactProps) => (
  <Artifact key={props.artifactId} {...props} />
));

function Artifact({ artifactId, context = '', onOpenSource }: InlinePlatformArtifactProps) {
  const { colors } = useTheme();
  const { data: card, error } = useQuery({
    queryKey: ['platform-card', artifactId],
    queryFn: () => loadCachedPlatformCard(artifactId, () => api.platformCard(artifactId)),
    initialData: () => getCachedPlatformCard(artifactId),
    staleTime: Number.POSITIVE_INFINITY,
  });
  const entries = useMemo(() => (card ? platformEntries(card) : []), [card]);

  // Temporary failures are tried again.
  const isLoading = !card && (!error || isTemporaryFailure(error));
  if (isLoading) {
    return (
      <View style={[styles.waiting, { backgroundColor: colors.surfaceHi }]}>
        <Spinner />
      </View>
    );
  }
  const openSources =
    onOpenSource &&
    ((sources: readonly PlatformEntry[], start: number) =>
      onOpenSource(sourcePages(artifactId, sources, start, context)));
  const [first] = entries;
  if (!first) return null;
  return (
    <View style={styles.card}>
      {entries.length > 1 ? (
        <InlinePlatformGallery entries={entries} onOpenSource={openSources} />
      ) : (
        <InlinePlatformCard {...first} onOpenSource={openSources && (() => openSources([first], 0))} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  waiting: {
    height: 96,
    marginVertical: space.xs,
    borderRadius: radius.xl,
    alignItems: 'center',
    justifyContent: 'center',
  },
  card: { marginVertical: space.xs },
});
