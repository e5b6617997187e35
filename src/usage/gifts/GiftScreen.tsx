import { useQuery } from '@tanstack/react-query';
import { Redirect, useLocalSearchParams } from 'expo-router';
import { RefreshControl, ScrollView, View } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import { useTranslation } from '@/i18n/translation';
import { hasLoadFailed } from '@/lib/queryStatus';
import { text } from '@/lib/readers';
import { asHref } from '@/navigation/openRoutes';
import { useRefetchOnFocus } from '@/navigation/useRefetchOnFocus';
import { SettingsFeedback } from '@/ui/pages/SettingsFeedback';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { GiftForm } from './GiftForm';
import { GiftView } from './GiftView';
import { giftsQuery } from './giftQueries';

export function Gifts() {
  const parameters = useLocalSearchParams();
  const [gift, room] = [text(parameters.gift), text(parameters.room)];
  if (!gift && !room) return <Redirect href={asHref('/usage/credits')} />;
  return (
    <SignedInPage>
      {({ id }) => <GiftScreen key={`${id} ${gift} ${room}`} ownerId={id} gift={gift} room={room} />}
    </SignedInPage>
  );
}

type GiftScreenProps = { ownerId: string; gift?: string; room?: string };

function GiftScreen({ ownerId, gift, room }: GiftScreenProps) {
  const { t } = useTranslation();
  const query = useQuery(giftsQuery(ownerId));
  const { data, isFetching, refetch } = query;
  useRefetchOnFocus(giftsQuery(ownerId).queryKey);
  const shownGift = data?.gifts?.find(({ id }) => id === gift);
  // The gift may be newer than the cached list.
  const isStillLoading = !data || (gift && !shownGift && isFetching);
  return (
    <SettingsScreen title={t(gift ? 'gifts.view' : 'gifts.title')}>
      <ScrollView
        tabIndex={0}
        contentContainerStyle={settingsLayout.body}
        keyboardShouldPersistTaps="handled"
        refreshControl={<RefreshControl refreshing={false} onRefresh={() => void refetch()} />}
      >
        <View style={settingsLayout.inset}>
          <SettingsFeedback
            loading={Boolean(isStillLoading)}
            error={hasLoadFailed(query) ? t('common.loadFailed') : undefined}
            retrying={isFetching}
            onRetry={() => void refetch()}
          />
        </View>
        {gift && !isStillLoading && <GiftView gift={shownGift} ownerId={ownerId} />}
        {!gift && room && data && <GiftForm room={room} credits={data.credits ?? 0} ownerId={ownerId} />}
      </ScrollView>
    </SettingsScreen>
  );
}
