import { memo, useEffect, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { getCachedPlatformCard, loadCachedPlatformCard } from '@/conversations/transcript/platformCards';
import type { CitePageSet } from '@/render/citations/citePages';
import { Spinner } from '@/ui/controls/Spinner';
import { radius, space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { InlinePlatformCard } from './InlinePlatformCard';
import { InlinePlatformGallery } from './InlinePlatformGallery';
import { type PlatformCard, type PlatformEntry, platformEntries } from './platformCard';
import { sourcePage } from './platformSources';

type InlinePlatformArtifactProps = {
  artifactId: string;
  /** What the reply says before the card. */
  context?: string;
  /** Shows the results that back the reply, beginning with the one that was pressed. */
  onOpenSource?: (pages: CitePageSet) => void;
};

/** The results that a reply places at one point of its text. Those that can't be loaded leave no trace. */
export const InlinePlatformArtifact = memo((props: InlinePlatformArtifactProps) => (
  <Artifact key={props.artifactId} {...props} />
));

function Artifact({ artifactId, context = '', onOpenSource }: InlinePlatformArtifactProps) {
  const { colors } = useTheme();
  const [card, setCard] = useState<PlatformCard | 'failed' | undefined>(() =>
    getCachedPlatformCard(artifactId),
  );
  useEffect(() => {
    let here = true;
    const show = (result: PlatformCard | 'failed') => {
      if (here) setCard(result);
    };
    loadCachedPlatformCard(artifactId, () => api.platformCard(artifactId)).then(show, () => show('failed'));
    return () => {
      here = false;
    };
  }, [artifactId]);
  const entries = useMemo(() => (card && card !== 'failed' ? platformEntries(card) : []), [card]);

  if (!card) {
    return (
      <View style={[styles.waiting, { backgroundColor: colors.surfaceHi }]}>
        <Spinner />
      </View>
    );
  }
  const openSources =
    onOpenSource &&
    ((sources: readonly PlatformEntry[], start: number) =>
      onOpenSource({ pages: sources.map((entry) => sourcePage(artifactId, entry, context)), start }));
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
