import { useQueryClient } from '@tanstack/react-query';
import { useFocusEffect, useLocalSearchParams } from 'expo-router';
import { useCallback } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/auth/SignedInPage';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { SkillDetail } from './SkillDetail';

/** A skill as a page of its own. */
export function SkillScreen() {
  const { id = '' } = useLocalSearchParams<{ id?: string }>();
  return (
    <SignedInPage>
      {(user) => <OwnedSkillPage key={`${user.id} ${id}`} skillId={id} ownerId={user.id} />}
    </SignedInPage>
  );
}

function OwnedSkillPage({ skillId, ownerId }: { skillId: string; ownerId: string }) {
  const { colors } = useTheme();
  const { top, left, right } = useSafeAreaInsets();
  const client = useQueryClient();
  useFocusEffect(
    useCallback(() => {
      client
        .invalidateQueries({ queryKey: ['skill', ownerId, skillId], exact: true }, { cancelRefetch: false })
        .catch(() => {});
    }, [client, ownerId, skillId]),
  );
  const insets = { paddingTop: top, paddingLeft: left, paddingRight: right };
  return (
    <View style={[styles.fill, { backgroundColor: colors.bg }, insets]}>
      <SkillDetail sid={skillId} ownerId={ownerId} />
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
