/*
 * Shows the form that adds a model key for one provider and, for a custom provider, the address of
 * its server. `submit` checks the input on the device and passes `create` to `attempt`, which
 * supplies the busy state and the error text. `create` sends the key, or finds it in the server's
 * list if the answer was lost, then fills the cache and replaces this page with the page of the
 * new key. The user may leave or sign out while the request runs, so the account is checked before
 * the cache is written and the page before navigating.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useFocusEffect, useRouter } from 'expo-router';
import { useCallback, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import type { ModelKey } from '@/api/endpoints/account/modelKeys';
import { addedItems, createSendOrFind } from '@/api/request/lostAnswers';
import { session } from '@/api/session/session';
import { useIsPageCurrent } from '@/auth/useIsPageCurrent';
import type { KeyProvider } from '@/conversations/model-keys/modelKeyProviders';
import { type ModelKeysCopy, modelKeysError, providerName } from '@/conversations/model-keys/modelKeysCopy';
import {
  availableModelsKey,
  modelKeysQueryKey,
  storeModelKey,
} from '@/conversations/model-keys/useModelKeys';
import { useTranslation } from '@/i18n/translation';
import { asHref } from '@/navigation/openRoutes';
import { AccountButton } from '@/ui/controls/AccountButton';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { LiveRegion } from '@/ui/controls/LiveRegion';
import { Touchable } from '@/ui/controls/Touchable';
import { useAttempt } from '@/ui/controls/useAttempt';
import { LineInput } from '@/ui/forms/LineInput';
import { NO_AUTOFILL } from '@/ui/forms/noAutofill';
import { SettingsLabel, SettingsNote } from '@/ui/pages/SettingsGroup';
import { Text, type TextInputHandle } from '@/ui/text/Text';
import { radius } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { pageCard } from '@/ui/theme/themeStyles';
import { keyFault } from './keyModelRows';

const MAX_LENGTHS = { address: 300, key: 1000 };

type AddKeyProps = {
  ownerId: string;
  /**
   * The keys known before sending. `findCreated` compares the server's list with them to find the
   * one that was added.
   */
  knownKeys: readonly ModelKey[];
  provider: KeyProvider;
  copy: ModelKeysCopy;
  /**
   * Called when the server has saved the key but its answer has no item, so there is no id to open
   * a page for.
   */
  onLeave: () => void;
};

/** The key is only sent to the server, and never cached, logged or stored on the device. */
export function AddKey({ ownerId, knownKeys, provider, copy, onLeave }: AddKeyProps) {
  const { t, i18n } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  const client = useQueryClient();
  const isCustom = provider.id === 'custom';
  const [address, setAddress] = useState('');
  const [key, setKey] = useState('');
  const [isKeyVisible, setIsKeyVisible] = useState(false);
  // Errors thrown by `create` become text here, in the current language and with a generic text to
  // fall back on. `setError` lets `submit` show its own faults in the same place.
  const {
    busy: saving,
    error,
    setError,
    attempt,
  } = useAttempt((failure, translate) => modelKeysError(failure, i18n.language, translate('errors.generic')));
  const isPageCurrent = useIsPageCurrent(ownerId);
  // Lets the return key in the address field move on to the key field instead of submitting.
  const keyField = useRef<TextInputHandle>(null);
  // The page stays mounted behind others, so the key is cleared when another page opens.
  useFocusEffect(useCallback(() => () => setKey(''), []));

  // A key that is found after a lost answer comes without its `available` models.
  const [sendOnce] = useState(createSendOrFind<{ item: ModelKey; available?: undefined }>);
  /** The server shows only the last characters of a key. */
  const findCreated = async (lastCharacters: string) => {
    const { items } = await api.listModelKeys({ ownerId });
    // The last four characters must match too: a hint ending in "x7Qp" fits a key ending in
    // "x7Qp". An item without a hint never matches.
    const item = addedItems(knownKeys, items).find(({ hint }) => hint?.slice(-4) === lastCharacters);
    // Gives undefined, not an object with an empty `item`, if nothing was found; otherwise the
    // missing key would look like an answer.
    return item && { item };
  };

  const create = async () => {
    // Trimmed as in `submit`, so that the text that was checked is the text that is sent. Pasted
    // keys often carry a space or line break.
    const secret = key.trim();
    const lastCharacters = secret.slice(-4);
    // `sendOnce` is kept in state, so a repeated attempt uses the same function as the first. It
    // gets the ending as well as the two ways to an answer: sending the key, or looking for one
    // that has already been created.
    const { item, available } = await sendOnce(
      lastCharacters,
      () =>
        api.createModelKey(
          { provider: provider.id, api_key: secret, ...(isCustom && { base_url: address.trim() }) },
          { ownerId },
        ),
      () => findCreated(lastCharacters),
    );
    // Another account may have signed in during the request. Its cache and page must not receive
    // this key.
    if (session.getUserId() !== ownerId) return;
    // The server has saved the key, but its answer doesn't contain it.
    if (!item) {
      // Awaited so that a list on screen has been reloaded before the user returns to it.
      await client.invalidateQueries({ queryKey: modelKeysQueryKey(ownerId) });
      if (isPageCurrent()) onLeave();
      return;
    }
    // Stored before the page is checked and before navigating: the key exists even if the user has
    // left, and the page for `item.id` opens with it in the cache.
    await storeModelKey(client, ownerId, item);
    // Fills the query that the model list reads, which saves loading the models again. For a key
    // found after a lost answer `available` is undefined, so the list loads them itself.
    if (available) client.setQueryData(availableModelsKey(ownerId, item.id), { available, error: '' });
    if (!isPageCurrent()) return;
    // Cleared at once, so the key doesn't stay in the state while the page is being replaced.
    setKey('');
    // Replaces the form, so going back doesn't lead to it again.
    router.replace(asHref({ pathname: '/model-keys', params: { id: item.id } }));
  };

  const submit = () => {
    // Null tells `keyFault` that this provider has no address to check; an empty text would mean
    // that the user left the address out.
    const fault = keyFault(key.trim(), isCustom ? address.trim() : null);
    // With a fault nothing is sent, and the text appears where server errors appear.
    if (fault) setError(copy.errors[fault]);
    else void attempt(create);
  };

  const box = [styles.box, pageCard(colors)];
  return (
    <View>
      {isCustom && (
        <>
          <SettingsLabel first>{copy.baseUrl}</SettingsLabel>
          <LineInput
            {...NO_AUTOFILL}
            autoCapitalize="none"
            autoCorrect={false}
            value={address}
            onChangeText={setAddress}
            onSubmitEditing={() => keyField.current?.focus()}
            submitBehavior="submit"
            returnKeyType="next"
            keyboardType="url"
            editable={!saving}
            maxLength={MAX_LENGTHS.address}
            placeholder="https://…/v1"
            accessibilityLabel={copy.baseUrl}
            style={box}
          />
          <SettingsNote>{copy.baseUrlHint}</SettingsNote>
        </>
      )}
      <SettingsLabel first={!isCustom}>{copy.keyLabel}</SettingsLabel>
      <LineInput
        {...NO_AUTOFILL}
        autoCapitalize="none"
        autoCorrect={false}
        ref={keyField}
        value={key}
        onChangeText={setKey}
        onSubmitEditing={submit}
        returnKeyType="done"
        secureTextEntry={!isKeyVisible}
        editable={!saving}
        maxLength={MAX_LENGTHS.key}
        placeholder={provider.sample}
        accessibilityLabel={copy.keyLabel}
        style={box}
        trailing={
          key !== '' && (
            <Touchable hitSlop={12} onPress={() => setIsKeyVisible(!isKeyVisible)}>
              <Text style={[styles.reveal, { color: colors.textDim }]}>
                {t(isKeyVisible ? 'auth.hide' : 'auth.show')}
              </Text>
            </Touchable>
          )
        }
      />
      <SettingsNote>
        {isCustom ? copy.keyHintCustom : copy.keyHint(providerName(provider.id, copy))}
      </SettingsNote>
      <LiveRegion style={styles.state}>
        {saving && <Text style={[styles.checking, { color: colors.textDim }]}>{copy.checking}</Text>}
      </LiveRegion>
      <ErrorLine text={error} style={styles.error} />
      <AccountButton label={copy.save} loading={saving} onPress={submit} />
    </View>
  );
}

/**
 * `state` keeps a height of 44 even when empty, so the button below doesn't move when the 20 high
 * "checking" line appears.
 */
const styles = StyleSheet.create({
  box: { minHeight: 52, paddingHorizontal: 16, borderRadius: radius.xl },
  reveal: { fontSize: 14, lineHeight: 20 },
  state: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 16 },
  checking: { fontSize: 14, lineHeight: 20 },
  error: { marginHorizontal: 16 },
});
