import { useQuery } from '@tanstack/react-query';
import { Image } from 'expo-image';
import { useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { chatImageUrl } from '@/api/addresses/mediaAddresses';
import { api } from '@/api/api';
import type { CitationQuote } from '@/api/endpoints/chat/replySources';
import { useTranslation } from '@/i18n/translation';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { dragCloses } from '@/ui/sheets/useSheetMotion';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { perPalette } from '@/ui/theme/themeStyles';
import { CachedChatImage } from '../media/CachedChatImage';
import { citationDate } from './citationClaims';
import type { CitePage } from './citePages';
import { favicon } from './favicons';
import { type QuoteSegment, quoteSegments } from './quoteMatching';
import { givenName, isChatHistory, looksLikeDomain, shortName, siteDomain } from './siteNames';

/** The sentences of the source that back the reply. They load once the user has seen the page. */
function useQuote({ source, ref, claim }: CitePage, seen: boolean) {
  const hasQuote = ref !== null && !isChatHistory(source);
  const quote = useQuery({
    queryKey: ['citation-quote', ref?.kind ?? 'chip', ref?.artifactId ?? '', ref?.index ?? -1, claim],
    queryFn: ({ signal }) =>
      ref?.kind === 'platform'
        ? api.platformCardQuote(ref.artifactId, ref.index, claim, { signal })
        : api.citationQuote(ref?.artifactId ?? '', ref?.index ?? 0, claim, { signal }),
    enabled: hasQuote && seen,
    staleTime: Number.POSITIVE_INFINITY,
    retry: 1,
  });
  return {
    answer: quote.data,
    answered: quote.isSuccess,
    /** No quote is still to come. */
    settled: !hasQuote || (seen && !quote.isPending),
  };
}

function passageOf({ source, ref, claim }: CitePage, quote: ReturnType<typeof useQuote>): QuoteSegment[] {
  const { answer, answered, settled } = quote;
  if (answer?.quote) {
    const pieces = [
      { text: answer.before, hit: false },
      { text: answer.quote, hit: true },
      { text: answer.after, hit: false },
    ];
    return pieces.filter(({ text }) => text);
  }
  const snippet = source.snippet?.trim() ?? '';
  if (!answered && settled && ref?.kind !== 'platform') return quoteSegments(snippet, claim);
  return snippet ? [{ text: snippet, hit: false }] : [];
}

function siteName(page: CitePage): string {
  const { source } = page;
  if (isChatHistory(source)) return shortName(source);
  const name = givenName(source);
  return name && !looksLikeDomain(name) ? name : siteDomain(source);
}

type CiteSourcePageProps = {
  page: CitePage;
  width: number;
  seen: boolean;
  onOpen: () => void;
  onScrollY: (offset: number) => void;
  onPullDown: () => void;
};

export function CiteSourcePage({ page, width, seen, onOpen, onScrollY, onPullDown }: CiteSourcePageProps) {
  const { colors } = useTheme();
  const styles = stylesOf(colors);
  const quote = useQuote(page, seen);
  const { source } = page;
  const site = siteName(page);
  const title = source.title?.trim() || siteDomain(source);
  const stats = source.stats?.trim();
  const dragBeganAtTop = useRef(false);
  return (
    <ScrollView
      style={{ width }}
      bounces={false}
      overScrollMode="never"
      showsVerticalScrollIndicator={false}
      scrollEventThrottle={16}
      onScroll={({ nativeEvent }) => onScrollY(nativeEvent.contentOffset.y)}
      onScrollBeginDrag={({ nativeEvent }) => {
        dragBeganAtTop.current = nativeEvent.contentOffset?.y <= 1;
      }}
      // On Android the scroll view keeps the touch, so the sheet around it doesn't notice a drag down.
      onScrollEndDrag={({ nativeEvent: { velocity } }) => {
        if (dragBeganAtTop.current && dragCloses({ dy: 0, vy: velocity?.y ?? 0 })) onPullDown();
      }}
    >
      <Touchable accessibilityRole="link" onPress={onOpen} style={styles.page}>
        <SiteLine page={page} site={site} date={citationDate(source.date || quote.answer?.date)} />
        <View style={styles.body}>
          <View style={styles.texts}>
            <Text numberOfLines={3} style={styles.title}>
              {title}
            </Text>
            <Passage segments={passageOf(page, quote)} answer={quote.answer} settled={quote.settled} />
          </View>
          {source.image && !isChatHistory(source) && (
            <CachedChatImage uri={chatImageUrl(source.image)} accessible={false} style={styles.cover} />
          )}
        </View>
        {stats && (
          <Text numberOfLines={1} style={styles.stats}>
            {stats}
          </Text>
        )}
      </Touchable>
    </ScrollView>
  );
}

function SiteLine({ page: { source }, site, date }: { page: CitePage; site: string; date: string }) {
  const { colors } = useTheme();
  const styles = stylesOf(colors);
  const icon = favicon(source);
  const details = [source.author?.trim(), date].filter(Boolean).join(' · ');
  return (
    <View style={styles.siteLine}>
      {isChatHistory(source) ? (
        <Ionicons name="chatbubble-outline" size={18} color={colors.textDim} />
      ) : (
        icon && <Image accessibilityLabel="" source={icon} accessible={false} style={styles.icon} />
      )}
      <View style={styles.origin}>
        <Text numberOfLines={1} style={styles.site}>
          {site}
        </Text>
        {details !== '' && (
          <Text numberOfLines={1} style={styles.detail}>
            {details}
          </Text>
        )}
      </View>
    </View>
  );
}

type PassageProps = { segments: readonly QuoteSegment[]; answer?: CitationQuote; settled: boolean };

function Passage({ segments, answer, settled }: PassageProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = stylesOf(colors);
  const description = answer?.description.trim();
  if (segments.length || description) {
    return (
      <Text numberOfLines={10} style={styles.text}>
        {segments.length
          ? segments.map(({ text, hit }) => (
              <Text key={`${hit} ${text}`} style={hit && styles.hit}>
                {text}
              </Text>
            ))
          : description}
      </Text>
    );
  }
  return settled ? <Text style={styles.empty}>{t('markdown.citeNoSummary')}</Text> : <WaitingLines />;
}

export function WaitingLines() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = stylesOf(colors);
  return (
    <View accessible accessibilityLabel={t('common.loading')} style={styles.bars}>
      <View style={styles.bar} />
      <View style={[styles.bar, styles.shortBar]} />
    </View>
  );
}

const BUTTONS_WIDTH = 84;

const stylesOf = perPalette((colors) =>
  StyleSheet.create({
    page: { gap: 12, paddingBottom: 8 },
    siteLine: {
      minHeight: 36,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      paddingRight: BUTTONS_WIDTH,
    },
    icon: { width: 18, height: 18, borderRadius: 4 },
    origin: { flex: 1 },
    site: { fontSize: 14, lineHeight: 20, fontWeight: '500', color: colors.text },
    detail: { fontSize: 14, lineHeight: 20, color: colors.textDim },
    body: { flexDirection: 'row', gap: 12 },
    texts: { flex: 1, gap: 8 },
    title: { fontSize: 17, lineHeight: 23, fontWeight: '600', color: colors.text },
    text: { fontSize: 16, lineHeight: 25, color: colors.menuSecondary },
    hit: { color: colors.text, backgroundColor: colors.userBubble },
    empty: { fontSize: 14, lineHeight: 20, color: colors.textDim },
    cover: { width: 72, height: 72, borderRadius: 10 },
    stats: { fontSize: 13, lineHeight: 18, color: colors.textDim },
    bars: { gap: 10, paddingTop: 8 },
    bar: { height: 12, borderRadius: 6, backgroundColor: colors.surfaceHi },
    shortBar: { width: '62%' },
  }),
);
