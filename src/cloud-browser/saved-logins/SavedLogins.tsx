import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams, useRouter } from 'expo-router';
import { useEffect } from 'react';
import { ScrollView, View } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { textOf } from '@/lib/readers';
import { asHref } from '@/navigation/openRoutes';
import { useLeaveOnceTo } from '@/navigation/useLeaveTo';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { SettingsNote } from '@/ui/pages/SettingsGroup';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { AutofillForm } from './AutofillForm';
import { SavedLoginForm } from './SavedLoginForm';
import { SavedOverview } from './SavedOverview';
import { partNamed, readAutofill } from './savedRecords';
import { autofillQuery, savedLoginsQuery } from './useSavedChange';

export function SavedLogins() {
  const params = useLocalSearchParams();
  const [id, item] = [textOf(params.id), textOf(params.item)];
  return (
    <SignedInPage>
      {(user) => <SavedPage key={`${user.id} ${id} ${item}`} ownerId={user.id} id={id} itemId={item} />}
    </SignedInPage>
  );
}

/** `id` is a login's id, or "card", "bank" or "contact"; empty for the overview. */
type SavedPageProps = { ownerId: string; id: string; itemId: string };

function useSaved({ ownerId, id, itemId }: SavedPageProps) {
  const logins = useQuery(savedLoginsQuery(ownerId));
  const fills = useQuery(autofillQuery(ownerId));
  const part = partNamed(id);
  const isEnabled = logins.data?.enabled === true;
  const autofill = isEnabled ? readAutofill(fills.data) : null;
  const login = part || !isEnabled ? undefined : logins.data?.items.find((one) => one.id === id);
  const item = part && part !== 'contact' ? autofill?.[part].find((one) => one.id === itemId) : undefined;
  const isLoginGone = id !== '' && logins.data !== undefined && (!isEnabled || (!part && !login));
  return {
    logins,
    fills,
    part,
    isEnabled,
    autofill,
    login,
    item,
    isGone: isLoginGone || (itemId !== '' && fills.data !== undefined && !item),
  };
}

export function SavedPage(props: SavedPageProps) {
  const { ownerId, id, itemId } = props;
  const { t } = useTranslation();
  const { logins, fills, part, isEnabled, autofill, login, item, isGone } = useSaved(props);
  const router = useRouter();
  const leave = useLeaveOnceTo(() => router.replace(asHref('/saved-logins')));
  useEffect(() => {
    if (isGone) leave();
  }, [isGone, leave]);

  const needed = part ? [logins, fills] : [logins];
  const retry = () => {
    for (const query of [logins, fills]) void query.refetch();
  };
  const title = part ? t(`logins.title_${part}`) : (login?.host ?? t('logins.title'));
  const mayEdit = autofill && part && (!itemId || item);
  return (
    <SettingsScreen title={title}>
      <ScrollView
        contentContainerStyle={settingsLayout.body}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode={dismissOnDrag}
      >
        <View style={settingsLayout.inset}>
          <SettingsFeedback
            error={needed.some(hasLoadFailed) ? t('common.loadFailed') : undefined}
            loading={needed.some((query) => query.isLoading)}
            retrying={needed.some((query) => query.isFetching)}
            onRetry={retry}
          />
        </View>
        {logins.data && !isEnabled && <SettingsNote>{t('logins.unavailable')}</SettingsNote>}
        {id === '' && logins.data && isEnabled && (
          <>
            <SavedOverview logins={logins.data.items} autofill={autofill} />
            {!fills.data && (
              <View style={settingsLayout.inset}>
                <QueryFeedback query={fills} />
              </View>
            )}
          </>
        )}
        {login && <SavedLoginForm ownerId={ownerId} login={login} leave={leave} />}
        {mayEdit && <AutofillForm ownerId={ownerId} part={part} item={item} saved={autofill} leave={leave} />}
      </ScrollView>
    </SettingsScreen>
  );
}
