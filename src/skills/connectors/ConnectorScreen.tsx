/*
 * Shows the page of one connector: a header with a favorite switch, the brand and its texts, the
 * endpoints and a legend of status codes. The route's id and the signed-in user select the query,
 * and until it has data a feedback block takes the place of the page. ConnectorDetail holds the
 * query, the scroll state and the saving of favorites, while ConnectorPage only draws the loaded
 * record. Calling an endpoint is left to its EndpointRow.
 */
import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { isNotFound } from '@/api/request/apiError';
import { SignedInPage } from '@/auth/SignedInPage';
import { openNewChatWith } from '@/chat/requests/chatRoutes';
import { connectorName, connectorTagline } from '@/i18n/catalogNames';
import { useTranslation } from '@/i18n/translation';
import { useCopy } from '@/i18n/useCopy';
import { hasLoadFailed } from '@/lib/queryStatus';
import { useRefetchOnFocus } from '@/navigation/useRefetchOnFocus';
import { CODE_FONT } from '@/render/markdown/codeFont';
import { DetailHeader } from '@/skills/DetailHeader';
import { FailureBar } from '@/skills/FailureBar';
import { type ConnectorPlatform, connectorDetailKey } from '@/skills/records/connectorRecords';
import { connectorQuery } from '@/skills/skillQueries';
import { PillButton } from '@/ui/controls/PillButton';
import { Touchable } from '@/ui/controls/Touchable';
import { headerDisc } from '@/ui/header/headerDisc';
import { PageHeading } from '@/ui/header/PageHeading';
import { ConnectorBrand } from '@/ui/icons/ConnectorBrand';
import { Ionicons } from '@/ui/icons/Ionicons';
import { useColumn } from '@/ui/layout/contentColumn';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { StatusDot } from './EndpointAnswer';
import { EndpointRow } from './EndpointRow';
import { useConnectorPreferences } from './useConnectorPreferences';

/** Scrolled further than this, the page's own title is out of sight and the header shows the name. */
const TITLE_SCROLL_OFFSET = 56;

/**
 * Legend rows, drawn in this order. `as const` keeps each entry a pair of a number and a text key;
 * without it both would have the type string | number, which StatusDot doesn't accept. The codes
 * also serve as React keys, so each may appear once.
 */
const STATUS_CODES = [
  [200, 'connectors.status200'],
  [400, 'connectors.status400'],
  [402, 'connectors.status402'],
  [429, 'connectors.status429'],
  [502, 'connectors.status502'],
] as const;

/**
 * The key joins user and connector, so a change of either mounts a new ConnectorDetail. Its scroll
 * state and hooks then start afresh instead of carrying over to another account or connector.
 */
export function ConnectorScreen() {
  const { id = '' } = useLocalSearchParams<{ id?: string }>();
  return (
    <SignedInPage>
      {(user) => <ConnectorDetail key={`${user.id} ${id}`} id={id} ownerId={user.id} />}
    </SignedInPage>
  );
}

function ConnectorDetail({ id, ownerId }: { id: string; ownerId: string }) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const column = useColumn();
  // Holds a boolean rather than the offset, so scroll events that stay on one side of the limit
  // set the same value and cause no lasting re-rendering. At an offset of 56 it is still false, at
  // 57 true.
  const [hasScrolled, setHasScrolled] = useState(false);
  // A route without an id gives '', and then no request is sent.
  const query = useQuery({ ...connectorQuery(ownerId, id), enabled: id !== '' });
  // A failed reload keeps the data of an earlier success, so the page stays visible and the
  // feedback block appears only when there is nothing to show.
  const { data: connector, error, isFetching, refetch } = query;
  // A connector that doesn't exist gets its own message and no retry button, since asking again
  // would bring the same answer.
  const isGone = isNotFound(error);
  useRefetchOnFocus(connectorDetailKey(ownerId, id));
  // A failed save is reported in the bar below the header, apart from load failures. The star
  // itself is drawn from `connector.favorited`, not from a state kept here.
  const preferences = useConnectorPreferences(ownerId);
  return (
    <View
      style={[
        styles.fill,
        { backgroundColor: colors.bg },
        { paddingTop: insets.top, paddingLeft: insets.left, paddingRight: insets.right },
      ]}
    >
      <DetailHeader
        title={t('connectors.title')}
        name={connector && connectorName(connector, i18n.language)}
        hasScrolled={hasScrolled}
        right={
          connector && (
            <FavoriteButton
              isFavorite={connector.favorited ?? false}
              onChange={(favorited) => void preferences.save(connector.id, favorited)}
            />
          )
        }
      />
      <FailureBar
        text={preferences.failed && t('common.saveFailed')}
        onRetry={() => void preferences.retry()}
        style={[styles.failure, column]}
      />
      <ScrollView
        scrollEventThrottle={16}
        onScroll={({ nativeEvent }) => setHasScrolled(nativeEvent.contentOffset.y > TITLE_SCROLL_OFFSET)}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.content, column, { paddingBottom: insets.bottom + 40 }]}
      >
        {connector ? (
          <ConnectorPage connector={connector} ownerId={ownerId} />
        ) : (
          <SettingsFeedback
            loading
            error={hasLoadFailed(query) ? t(isGone ? 'errors.notFound' : 'connectors.loadFailed') : undefined}
            retrying={isFetching}
            onRetry={isGone ? undefined : () => void refetch()}
          />
        )}
      </ScrollView>
    </View>
  );
}

const FAVORITE_COPY = { en: 'Favorite', 'zh-CN': '收藏', 'zh-TW': '收藏' };

/**
 * Keeps no state: a press passes on the opposite of `isFavorite`, and the star changes only when
 * the parent passes a new value.
 */
function FavoriteButton({ isFavorite, onChange }: { isFavorite: boolean; onChange: (on: boolean) => void }) {
  const { colors } = useTheme();
  // useCopy is a hook called within these props, so no early return may be placed above this one.
  return (
    <Touchable
      rippleBorderless
      hitSlop={6}
      accessibilityRole="switch"
      accessibilityState={{ checked: isFavorite }}
      accessibilityLabel={useCopy(FAVORITE_COPY)}
      onPress={() => onChange(!isFavorite)}
      style={headerDisc(colors)}
    >
      <Ionicons
        name={isFavorite ? 'star' : 'star-outline'}
        size={20}
        color={isFavorite ? colors.selected : colors.text}
      />
    </Touchable>
  );
}

function ConnectorPage({ connector, ownerId }: { connector: ConnectorPlatform; ownerId: string }) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const name = connectorName(connector, i18n.language);
  // A missing list is treated as an empty one: the page then says that there are no endpoints and
  // leaves out the legend, which needs at least one testable endpoint.
  const endpoints = connector.api_endpoints ?? [];
  // With a tagline and 12 endpoints, both parts are joined by a dot. With no endpoints the second
  // part is false and is filtered out, so no separator is left hanging.
  const about = [
    connectorTagline(connector, i18n.language),
    endpoints.length > 0 && t('connectors.endpointCount', { count: endpoints.length }),
  ];
  const dim = [styles.text, { color: colors.textDim }];
  const heading = [styles.heading, { color: colors.text }];
  // A fragment rather than a View, so that each block is a direct child of the scroll content and
  // gets its `gap`.
  return (
    <>
      <View style={styles.hero}>
        <ConnectorBrand brand={connector} size={80} radius={14} />
        <View style={styles.heroTexts}>
          <PageHeading numberOfLines={2} style={[styles.name, { color: colors.text }]}>
            {name}
          </PageHeading>
          <Text numberOfLines={2} style={dim}>
            {about.filter(Boolean).join(' · ')}
          </Text>
          <PillButton
            primary
            label={t('connectors.useInChat')}
            accessibilityLabel={`${t('connectors.useInChat')} ${name}`}
            onPress={() => openNewChatWith({ createMention: connector.id })}
            style={styles.use}
          />
        </View>
      </View>
      <Text style={dim}>{t('connectors.docsIntro')}</Text>
      <View>
        <Text accessibilityRole="header" aria-level={2} style={heading}>
          {t('connectors.endpointList')}
          {endpoints.length > 0 && <Text style={{ color: colors.textDim }}>{`  ${endpoints.length}`}</Text>}
        </Text>
        {!endpoints.length && <Text style={dim}>{t('connectors.noEndpoints')}</Text>}
        {endpoints.map((endpoint, index) => (
          <EndpointRow
            key={endpoint.id}
            ownerId={ownerId}
            platformId={connector.id}
            endpoint={endpoint}
            first={index === 0}
          />
        ))}
      </View>
      {endpoints.some(({ testable }) => testable) && (
        <View style={styles.codes}>
          <Text accessibilityRole="header" aria-level={2} style={heading}>
            {t('connectors.statusCodes')}
          </Text>
          {STATUS_CODES.map(([code, text]) => (
            <View key={code} style={styles.codeRow}>
              <StatusDot status={code} />
              <Text style={[styles.code, { color: colors.text }]}>{code}</Text>
              <Text style={[dim, styles.codeText]}>{t(text)}</Text>
            </View>
          ))}
        </View>
      )}
    </>
  );
}

/**
 * `content` and `failure` share the side padding of 20, which keeps the failure bar in line with
 * the page. `minWidth: 0` lets a long name wrap or be cut beside the brand, and the fixed width of
 * `code` aligns the texts of the legend.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { gap: space.xl, paddingHorizontal: 20, paddingTop: space.sm },
  failure: { paddingHorizontal: 20 },
  hero: { flexDirection: 'row', gap: space.lg },
  heroTexts: { flex: 1, minWidth: 0, gap: 4, alignItems: 'flex-start' },
  name: { fontSize: 22, lineHeight: 28, fontWeight: '600' },
  text: { fontSize: 14, lineHeight: 20 },
  use: { marginTop: space.sm },
  heading: { paddingBottom: 4, fontSize: 16, lineHeight: 22, fontWeight: '600' },
  codes: { gap: space.sm },
  codeRow: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  code: { width: 32, fontFamily: CODE_FONT, fontSize: 13, lineHeight: 18, fontWeight: '700' },
  codeText: { flex: 1 },
});
