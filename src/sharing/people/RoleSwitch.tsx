import { StyleSheet, View } from 'react-native';
import type { MemberRole } from '@/api/endpoints/people/chatMembers';
import { arrowKeys } from '@/ui/controls/arrowKeys';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { usePanelTexts } from '../texts/usePanelTexts';

type RoleSwitchProps = {
  value: MemberRole;
  label: string;
  onChange: (role: MemberRole) => void;
};

export function RoleSwitch({ value, label, onChange }: RoleSwitchProps) {
  const texts = usePanelTexts();
  const { colors } = useTheme();
  const roles = [
    ['viewer', texts.roleViewer],
    ['member', texts.roleMember],
  ] as const;
  return (
    <View
      {...arrowKeys}
      accessibilityRole="radiogroup"
      accessibilityLabel={label}
      style={[styles.switch, { backgroundColor: colors.surfaceHi }]}
    >
      {roles.map(([role, text]) => {
        const checked = role === value;
        return (
          <Touchable
            key={role}
            accessibilityRole="radio"
            accessibilityState={{ checked }}
            hitSlop={{ top: 8, bottom: 8 }}
            onPress={() => !checked && onChange(role)}
            style={[styles.part, checked && [styles.raised, { backgroundColor: colors.bg }]]}
          >
            <Text
              style={[
                styles.text,
                checked ? [styles.chosen, { color: colors.text }] : { color: colors.menuSecondary },
              ]}
            >
              {text}
            </Text>
          </Touchable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  switch: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    flexDirection: 'row',
    marginTop: 6,
    padding: 2,
    borderRadius: 10,
  },
  part: { flexShrink: 1, minHeight: 28, paddingHorizontal: 10, borderRadius: 8, justifyContent: 'center' },
  raised: { boxShadow: '0 1px 3px rgba(0,0,0,0.12)' },
  text: { fontSize: 13, lineHeight: 18 },
  chosen: { fontWeight: '600' },
});
