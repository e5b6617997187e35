/*
 * Shows the page for saved logins, cards, bank accounts and contact details, and picks its content
 * from the route parameters. SavedLogins reads the signed-in user and the parameters, SavedPage
 * renders, and useSaved loads both queries and finds the entry that the parameters name. An empty
 * id gives the overview; otherwise the matching form appears once its data is there. If the named
 * entry turns out not to exist, the page leaves by itself.
 */
import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams, useRouter } from 'expo-router';
import { useEffect } from 'react';
import { ScrollView, View } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { textOf } from '@/lib/readers';
import { asHref } from '@/navigation/openRoutes';
import { useGoBackOnceOr } from '@/navigation/useGoBackOr';
import { dismissOnDrag } from '@/ui/keyboard/dismissOnDrag';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { SettingsNote } from '@/ui/pages/SettingsGroup';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { AutofillForm } from './AutofillForm';
import { SavedLoginForm } from './SavedLoginForm';
import { SavedOverview } from './SavedOverview';
import { readAutofill, readPart } from './savedRecords';
import { autofillQuery, savedLoginsQuery } from './useSavedItems';

/**
 * The key joins user, id and item, so another entry or another user mounts a new page. Without it,
 * text typed for one entry would stay in the form of the next.
 */
export function SavedLogins() {
  const params = useLocalSearchParams();
  const [id, item] = [textOf(params.id), textOf(params.item)];
  return (
    <SignedInPage>
      {(user) => <SavedPage key={`${user.id} ${id} ${item}`} ownerId={user.id} id={id} itemId={item} />}
    </SignedInPage>
  );
}

/**
 * `id` is a login's id, or "card", "bank" or "contact"; empty for the overview. `itemId` is the id of the card or
 * bank account; empty for a new one.
 */
type SavedPageProps = { ownerId: string; id: string; itemId: string };

/**
 * Derives everything from the two queries on each render and keeps no state of its own. Data that
 * is still undefined counts as "not known yet", never as gone, so the page doesn't leave while it
 * loads.
 */
function useSaved({ ownerId, id, itemId }: SavedPageProps) {
  const logins = useQuery(savedLoginsQuery(ownerId));
  const autofillData = useQuery(autofillQuery(ownerId));
  // Null for the overview and for login ids.
  const part = readPart(id);
  const isEnabled = logins.data?.enabled === true;
  // Null while loading as well as when saving is turned off, by either query's answer.
  const autofill = isEnabled ? readAutofill(autofillData.data) : null;
  const login = part || !isEnabled ? undefined : logins.data?.items.find((saved) => saved.id === id);
  // The contact is excluded because it is a joined text in `autofill`, not a list to search.
  const item = part && part !== 'contact' ? autofill?.[part].find((saved) => saved.id === itemId) : undefined;
  const isTurnedOff = logins.data !== undefined && !isEnabled;
  // Also true for the overview, where no login matches the empty id; the check of `id` in isGone
  // keeps that from counting.
  const isLoginGone = !part && logins.data !== undefined && !login;
  // An empty itemId stands for a new item and can't be gone. A deleted card still named by the
  // route is: its id is set, the data has loaded and nothing matches.
  const isItemGone = itemId !== '' && autofillData.data !== undefined && !item;
  return {
    logins,
    autofillData,
    part,
    isEnabled,
    autofill,
    login,
    item,
    isGone: (id !== '' && (isTurnedOff || isLoginGone)) || isItemGone,
  };
}

export function SavedPage(props: SavedPageProps) {
  const { ownerId, id, itemId } = props;
  const { t } = useTranslation();
  const { logins, autofillData, part, isEnabled, autofill, login, item, isGone } = useSaved(props);
  const router = useRouter();
  // Falls back to the overview, using replace so that the form's route doesn't stay behind in the
  // history.
  const leave = useGoBackOnceOr(() => router.replace(asHref('/saved-logins')));
  // Leaving changes the navigation, so it has to wait until after the render.
  useEffect(() => {
    if (isGone) leave();
  }, [isGone, leave]);

  // Logins and the overview need only the logins query. There, failed cards are reported by
  // QueryFeedback below the list, and the logins stay usable.
  const requiredQueries = part ? [logins, autofillData] : [logins];
  const retry = () => {
    for (const query of [logins, autofillData]) void query.refetch();
  };
  // A login's host serves as the title once it has loaded; until then, and on the overview, the
  // general title is used.
  const title = part ? t(`logins.title_${part}`) : (login?.host ?? t('logins.title'));
  // With an itemId the form waits until the item is found. Otherwise a card that is still loading
  // would open as an empty form for a new one.
  const canEditAutofill = autofill && part && (!itemId || item);
  return (
    <SettingsScreen title={title}>
      <ScrollView
        contentContainerStyle={settingsLayout.body}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode={dismissOnDrag}
      >
        <View style={settingsLayout.inset}>
          <SettingsFeedback
            error={requiredQueries.some(hasLoadFailed) ? t('common.loadFailed') : undefined}
            loading={requiredQueries.some((query) => query.isLoading)}
            retrying={requiredQueries.some((query) => query.isFetching)}
            onRetry={retry}
          />
        </View>
        {logins.data && !isEnabled && <SettingsNote>{t('logins.unavailable')}</SettingsNote>}
        {id === '' && logins.data && isEnabled && (
          <>
            <SavedOverview logins={logins.data.items} autofill={autofill} />
            {!autofillData.data && (
              <View style={settingsLayout.inset}>
                <QueryFeedback query={autofillData} />
              </View>
            )}
          </>
        )}
        {login && <SavedLoginForm ownerId={ownerId} login={login} leave={leave} />}
        {canEditAutofill && (
          <AutofillForm ownerId={ownerId} part={part} item={item} saved={autofill} leave={leave} />
        )}
      </ScrollView>
    </SettingsScreen>
  );
}
