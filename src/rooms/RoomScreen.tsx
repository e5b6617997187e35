import { useLocalSearchParams } from 'expo-router';
import { View } from 'react-native';
import { SignedInPage } from '@/auth/SignedInPage';
import { useComposerDraftsReady } from '@/composer/drafts/composerDrafts';
import { record, text } from '@/lib/readers';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { OwnedRoomScreen } from './OwnedRoomScreen';

/** `msg`, `hitQuery` and `search` are explained at `RoomParameters`. */
const routeParameters = record({}, { rid: text, title: text, msg: text, hitQuery: text, search: text });

export function RoomScreen({ navigationOrigin }: { navigationOrigin?: 'search' }) {
  const parameters = routeParameters(useLocalSearchParams()) ?? {};
  const id = parameters.rid ?? '';
  const { title, msg, hitQuery, search } = parameters;
  if (!useComposerDraftsReady()) return null;
  return (
    <SignedInPage>
      {(user) => (
        <OwnedRoomScreen
          key={`${user.id}:${id}`}
          user={user}
          id={id}
          title={title ?? undefined}
          fromSearch={navigationOrigin === 'search'}
          parameters={{
            msg: msg ?? undefined,
            hitQuery: hitQuery ?? undefined,
            search: search ?? undefined,
          }}
        />
      )}
    </SignedInPage>
  );
}

/** The tab exists before a room is chosen, and is then empty. */
export function RoomTab() {
  const { colors } = useTheme();
  const { rid } = routeParameters(useLocalSearchParams()) ?? {};
  return rid ? <RoomScreen /> : <View style={{ flex: 1, backgroundColor: colors.bg }} />;
}
