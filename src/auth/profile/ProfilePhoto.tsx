import { StyleSheet, View } from 'react-native';
import type { User } from '@/api/session/session';
import { useTranslation } from '@/i18n/translation';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { OwnPicture } from './OwnPicture';
import { nameForInitial, shownPicture } from './profileEdits';
import type { useProfileEdits } from './useProfileEdits';

const SIZE = 80;

type ProfilePhotoProps = {
  user: User;
  profile: ReturnType<typeof useProfileEdits>;
  background: string;
};

export function ProfilePhoto({ user, profile, background }: ProfilePhotoProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { saved, edits } = profile;
  const busy = profile.busy !== null;
  const picture = shownPicture(saved, edits);

  const actions = [
    { label: t('profile.changePhoto'), onPress: profile.pickPhoto, offered: true },
    { label: t('profile.removePhoto'), onPress: profile.removePhoto, offered: picture !== '' },
    { label: t('profile.undoPhoto'), onPress: profile.undoPhoto, offered: edits.picture !== undefined },
  ];
  return (
    <View style={styles.photo}>
      <Touchable
        accessibilityLabel={t('profile.changePhoto')}
        accessibilityState={{ disabled: busy, busy: profile.busy === 'photo' }}
        disabled={busy}
        onPress={profile.pickPhoto}
        style={styles.circle}
      >
        <OwnPicture
          picture={picture}
          name={nameForInitial(user, edits.name)}
          size={SIZE}
          background={background}
          label={t('profile.photoPreview')}
        />
        {profile.busy === 'photo' && (
          <View style={[styles.cover, { backgroundColor: colors.scrim }]}>
            <Spinner color="#FFFFFF" />
          </View>
        )}
      </Touchable>
      {actions.map(
        ({ label, onPress, offered }) =>
          offered && (
            <Touchable
              key={label}
              accessibilityState={{ disabled: busy }}
              disabled={busy}
              onPress={onPress}
              style={styles.action}
            >
              <Text style={[styles.actionLabel, { color: colors.text }]}>{label}</Text>
            </Touchable>
          ),
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  photo: { alignItems: 'center' },
  circle: { width: SIZE, height: SIZE, borderRadius: SIZE / 2, marginBottom: 8, overflow: 'hidden' },
  cover: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  action: { minHeight: 44, paddingHorizontal: 12, justifyContent: 'center' },
  actionLabel: { fontSize: 15, fontWeight: '500' },
});
