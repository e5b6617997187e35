/*
 * Lets the user choose between the two roles a member can have here. The parent owns the value, so
 * the selection moves only when it passes a new one.
 */
import { StyleSheet } from 'react-native';
import type { MemberRole } from '@/api/endpoints/people/chatMembers';
import { AccountSegments } from '@/ui/controls/AccountSegments';
import { usePanelTexts } from '../texts/usePanelTexts';

type RoleSwitchProps = {
  value: MemberRole;
  label: string;
  onChange: (role: MemberRole) => void;
};

/**
 * Pressing the role that is already selected is ignored, so `onChange` stands for a real change
 * and the parent needn't compare.
 */
export function RoleSwitch({ value, label, onChange }: RoleSwitchProps) {
  const texts = usePanelTexts();
  return (
    <AccountSegments
      compact
      label={label}
      options={[
        { value: 'viewer', label: texts.roleViewer },
        { value: 'member', label: texts.roleMember },
      ]}
      value={value}
      onChange={(role) => role !== value && onChange(role)}
      style={styles.switch}
    />
  );
}

const styles = StyleSheet.create({ switch: { marginTop: 6 } });
