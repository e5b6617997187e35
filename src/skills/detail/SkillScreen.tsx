import { useLocalSearchParams } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/auth/SignedInPage';
import { useRefetchOnFocus } from '@/navigation/useRefetchOnFocus';
import { skillQuery } from '@/skills/skillQueries';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { SkillDetail } from './SkillDetail';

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
  useRefetchOnFocus(skillQuery(ownerId, skillId).queryKey);
  const insets = { paddingTop: top, paddingLeft: left, paddingRight: right };
  return (
    <View style={[styles.fill, { backgroundColor: colors.bg }, insets]}>
      <SkillDetail skillId={skillId} ownerId={ownerId} />
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
