/*
 * Shows a user's own model keys on one route, where the id parameter chooses between the list, the
 * form for a new key and the page of a saved key. Rows of the list push the same route with
 * another id. The content loads the keys again when it mounts, and works out from the id and the
 * loaded keys what to show. If the id matches nothing that can be shown, it leaves the page, but
 * only after loading has ended. The form and the key page get the same leave function, so they go
 * back in the same way.
 */
import { useLocalSearchParams, useRouter } from 'expo-router';
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import { BYOK_PROVIDERS, byokBrand, byokProvider } from '@/conversations/model-keys/modelKeyProviders';
import {
  type ModelKeysCopy,
  modelKeyName,
  modelKeysCopy,
  providerName,
} from '@/conversations/model-keys/modelKeysCopy';
import { type ModelKey, useModelKeys } from '@/conversations/model-keys/useModelKeys';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { asHref, pushPage } from '@/navigation/openRoutes';
import { useGoBackOnceOr } from '@/navigation/useGoBackOr';
import { ModelBrand } from '@/render/steps/brands/ModelBrand';
import { PageHeading } from '@/ui/header/PageHeading';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { SettingsGroup, SettingsLabel, SettingsNote } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { AboveKeyboard } from '@/ui/sheets/KeyboardModal';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { AddKey } from './AddKey';
import { KeyModels } from './KeyModels';

/**
 * The fallback for leaving: the route without an id, which shows the list.
 */
const LIST_PAGE = asHref('/model-keys');
/**
 * The id is that of a saved key, or "add-" and a provider's id.
 */
const pageOf = (id: string) => ({ pathname: '/model-keys', params: { id } });

export function ModelKeys() {
  const params = useLocalSearchParams();
  // A missing parameter is undefined and a repeated one is an array. Both become "", so such a
  // link shows the list.
  const keyId = typeof params.id === 'string' ? params.id : '';
  // The React key joins user and page, so a change of either mounts the content anew. Otherwise
  // hasLoaded would stay true from the page before, and a key not loaded yet would count as
  // missing.
  return (
    <SignedInPage>
      {({ id }) => <ModelKeysContent key={`${id} ${keyId}`} ownerId={id} keyId={keyId} />}
    </SignedInPage>
  );
}

type ModelKeysContentProps = {
  ownerId: string;
  /** Empty for the list of keys; "add-" and a provider for a new key. */
  keyId: string;
};

export function ModelKeysContent({ ownerId, keyId }: ModelKeysContentProps) {
  const { t, i18n } = useTranslation();
  const copy = modelKeysCopy(i18n.language);
  const { isOffered, enabled, items, query } = useModelKeys();
  const router = useRouter();
  const leave = useGoBackOnceOr(() => router.replace(LIST_PAGE));
  // "add-abc" gives "abc". "add-" or "add-ABC" doesn't match, so it is looked up as the id of a
  // saved key instead.
  const newProvider = /^add-([a-z]+)$/.exec(keyId)?.[1];
  const provider = byokProvider(newProvider);
  // An id in the "add-" form is not looked up among the saved keys.
  const modelKey = newProvider ? undefined : items.find(({ id }) => id === keyId);

  // Becomes true when the load started by this mount has ended, even if it failed.
  const [hasLoaded, setHasLoaded] = useState(false);
  const { refetch } = query;
  useEffect(() => {
    if (isOffered) void refetch().finally(() => setHasLoaded(true));
  }, [isOffered, refetch]);
  // If keys aren't offered, nothing is loaded here and the page is settled at once. Otherwise a
  // key that isn't in the items may simply not have arrived yet, and leaving then would close a
  // valid page.
  const isSettled = !isOffered || (hasLoaded && !query.isFetching);
  // The list itself can't be missing. With the id "k1", the page is missing once loading has ended
  // and no item has that id, or if keys aren't enabled.
  const isMissing = keyId !== '' && isSettled && !(enabled && (provider || modelKey));
  // Leaving changes the navigation state, so it has to wait for an effect and can't happen while
  // rendering.
  useEffect(() => {
    if (isMissing) leave();
  }, [isMissing, leave]);

  // The page of a saved key keeps the general title here and passes its own heading as the center.
  const title = provider ? providerName(provider.id, copy) : copy.title;
  // Without data it isn't known yet whether keys are enabled, so the loading state or the error
  // takes the place of the "unavailable" note.
  const isListMissing = isOffered && !query.data;
  return (
    <SettingsScreen
      title={title}
      center={modelKey && <KeyTitle name={modelKeyName(modelKey, copy)} end={maskedEnd(modelKey)} />}
    >
      <AboveKeyboard>
        <ScrollView
          contentContainerStyle={settingsLayout.body}
          keyboardShouldPersistTaps="handled"
          keyboardDismissMode={dismissOnDrag}
        >
          {isListMissing && (
            <View style={settingsLayout.inset}>
              <SettingsFeedback
                error={hasLoadFailed(query) ? t('common.loadFailed') : undefined}
                loading={query.isFetching}
                retrying={query.isFetching}
                onRetry={() => void refetch()}
              />
            </View>
          )}
          {!enabled && !isListMissing && <SettingsNote>{copy.errors.UNAVAILABLE}</SettingsNote>}
          {enabled && keyId === '' && <KeyList items={items} copy={copy} />}
          {enabled && provider && (
            <AddKey knownKeys={items} ownerId={ownerId} provider={provider} copy={copy} onLeave={leave} />
          )}
          {enabled && modelKey && (
            <KeyModels ownerId={ownerId} modelKey={modelKey} copy={copy} onLeave={leave} />
          )}
        </ScrollView>
      </AboveKeyboard>
    </SettingsScreen>
  );
}

/** If space is short, the key's last characters stay visible, because two keys may have the same name. */
function KeyTitle({ name, end }: { name: string; end: string }) {
  const { font } = useTheme();
  // The heading's label contains both the name and the end, so the visible end is hidden from
  // screen readers and isn't read twice.
  return (
    <View style={styles.title}>
      <PageHeading accessibilityLabel={`${name} ${end}`} numberOfLines={1} style={[font.title, styles.name]}>
        {name}
      </PageHeading>
      <Text aria-hidden style={[font.title, styles.end]}>
        {end}
      </Text>
    </View>
  );
}

/**
 * The hint "a1b2" gives "••••a1b2". Without a hint, only the dots remain.
 */
const maskedEnd = ({ hint }: ModelKey) => `••••${hint ?? ''}`;

/**
 * Each provider keeps its row even if it already has a saved key, so a second key for it can be
 * added. The label above the providers counts as the first one only if no saved keys stand above
 * it.
 */
function KeyList({ items, copy }: { items: readonly ModelKey[]; copy: ModelKeysCopy }) {
  const { colors } = useTheme();
  const brandIcon = (provider: string | null | undefined) => (
    <ModelBrand engine={byokBrand(provider)} size={20} color={colors.text} />
  );
  // Null, undefined and an empty list all give the text for no models, because a length of 0 is
  // falsy too.
  const countOf = ({ models }: ModelKey) => (models?.length ? copy.models(models.length) : copy.noModels);
  return (
    <>
      {items.length > 0 && (
        <>
          <SettingsLabel first>{copy.saved}</SettingsLabel>
          <SettingsGroup>
            {items.map((key, index) => (
              <SettingsRow
                key={key.id}
                leading={brandIcon(key.provider)}
                label={modelKeyName(key, copy)}
                detail={`${maskedEnd(key)} · ${countOf(key)}`}
                onPress={() => pushPage(pageOf(key.id))}
                last={index === items.length - 1}
              />
            ))}
          </SettingsGroup>
        </>
      )}
      <SettingsLabel first={!items.length}>{copy.add}</SettingsLabel>
      <SettingsGroup>
        {BYOK_PROVIDERS.map(({ id }, index) => (
          <SettingsRow
            key={id}
            leading={brandIcon(id)}
            label={providerName(id, copy)}
            onPress={() => pushPage(pageOf(`add-${id}`))}
            last={index === BYOK_PROVIDERS.length - 1}
          />
        ))}
      </SettingsGroup>
      <SettingsNote>{copy.note}</SettingsNote>
    </>
  );
}

/**
 * Only the name may shrink. React Native doesn't shrink items by default, so the end keeps its
 * full width.
 */
const styles = StyleSheet.create({
  title: { maxWidth: '100%', flexDirection: 'row', gap: 6 },
  name: { flexShrink: 1, fontSize: 17, fontWeight: '600' },
  end: { fontSize: 17, fontWeight: '600' },
});
