import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { MyVoice } from '@/api/endpoints/voice/speech';
import { SignedInPage } from '@/auth/SignedInPage';
import { useCopy } from '@/i18n/useCopy';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { EmptyNote } from '@/ui/pages/EmptyNote';
import { QueryFeedback } from '@/ui/pages/QueryFeedback';
import { SettingsGroup, SettingsLabel } from '@/ui/pages/SettingsGroup';
import { SettingsRow } from '@/ui/pages/SettingsRow';
import { SettingsScreen, settingsLayout } from '@/ui/pages/SettingsScreen';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CloneForm } from './CloneForm';
import { LIBRARY_COPY } from './libraryCopy';
import { useVoiceLibrary, type VoiceLibrary } from './useVoiceLibrary';

export function MyVoicesScreen() {
  const copy = useCopy(LIBRARY_COPY);
  return (
    <SignedInPage>
      {({ id }) => (
        <SettingsScreen title={copy.title}>
          <ScrollView contentContainerStyle={settingsLayout.body} keyboardShouldPersistTaps="handled">
            <MyVoices key={id} userId={id} />
          </ScrollView>
        </SettingsScreen>
      )}
    </SignedInPage>
  );
}

function MyVoices({ userId }: { userId: string }) {
  const copy = useCopy(LIBRARY_COPY);
  const library = useVoiceLibrary(userId);
  const { query, voices } = library;
  const [deleting, setDeleting] = useState<MyVoice | null>(null);
  return (
    <>
      <CloneForm library={library} />
      <SettingsLabel>{copy.myVoices}</SettingsLabel>
      {!query.data ? (
        <View style={settingsLayout.inset}>
          <QueryFeedback query={query} />
        </View>
      ) : voices.length === 0 ? (
        <SettingsGroup>
          <EmptyNote text={copy.noClones} />
        </SettingsGroup>
      ) : (
        <SettingsGroup>
          {voices.map((voice) => (
            <SettingsRow
              key={voice.id}
              last={voice === voices.at(-1)}
              label={voice.name ?? ''}
              labelLines={1}
              leading={<PlayButton voice={voice} library={library} />}
              trailing={<DeleteButton onPress={() => setDeleting(voice)} />}
            />
          ))}
        </SettingsGroup>
      )}
      <ConfirmSheet
        visible={deleting !== null}
        title={copy.delConfirm}
        message={deleting?.name ?? ''}
        messageLines={2}
        confirmLabel={copy.del}
        onConfirm={() => deleting && void library.remove(deleting)}
        onClose={() => setDeleting(null)}
      />
    </>
  );
}

type PlayButtonProps = { voice: MyVoice; library: VoiceLibrary };

function PlayButton({ voice, library: { loadingId, preview } }: PlayButtonProps) {
  const { colors } = useTheme();
  const { play } = useCopy(LIBRARY_COPY);
  const isLoading = loadingId === voice.id;
  return (
    <Touchable
      accessibilityLabel={`${play} ${voice.name ?? ''}`}
      accessibilityState={{ disabled: loadingId !== null, busy: isLoading }}
      disabled={loadingId !== null}
      hitSlop={6}
      onPress={() => void preview(voice)}
      style={[
        styles.play,
        { backgroundColor: colors.accentSoft },
        loadingId !== null && !isLoading && styles.off,
      ]}
    >
      {isLoading ? <Spinner /> : <Ionicons name="play" size={16} color={colors.text} />}
    </Touchable>
  );
}

function DeleteButton({ onPress }: { onPress: () => void }) {
  const { colors } = useTheme();
  const { del } = useCopy(LIBRARY_COPY);
  return (
    <Touchable rippleBorderless accessibilityLabel={del} onPress={onPress} style={styles.remove}>
      <Ionicons name="trash-outline" size={20} color={colors.textDim} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  play: { width: 36, height: 36, borderRadius: 18, alignItems: 'center', justifyContent: 'center' },
  off: { opacity: 0.5 },
  remove: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
