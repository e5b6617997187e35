/*
 * Shows one member of a chat with a switch for the role and a button for removal, and passes both
 * actions to the parent.
 */
import type { MemberRole } from '@/api/endpoints/people/chatMembers';
import type { MemberRow } from '../membership/memberRoster';
import { PersonLine, RemoveButton } from '../parts/PersonLine';
import { usePanelTexts } from '../texts/usePanelTexts';
import { RoleSwitch } from './RoleSwitch';

type MemberLineProps = {
  member: MemberRow;
  busy: boolean;
  onRole: (role: MemberRole) => void;
  onRemove: () => void;
};

/**
 * Only `new` history gets a subtitle. `trim` removes the space that an empty name would leave in
 * the label.
 */
export function MemberLine({ member, busy, onRole, onRemove }: MemberLineProps) {
  const { name, role, history } = member;
  const texts = usePanelTexts();
  return (
    <PersonLine
      person={member}
      subtitle={history === 'new' ? texts.historyNew : null}
      below={<RoleSwitch value={role} label={`${texts.role} ${name}`.trim()} onChange={onRole} />}
    >
      <RemoveButton name={name} disabled={busy} onPress={onRemove} />
    </PersonLine>
  );
}
