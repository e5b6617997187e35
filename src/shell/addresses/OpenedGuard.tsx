import { useUnread } from '@/ui/controls/unread';
import { PressGuard } from '@/ui/sheets/PressGuard';
import { gate } from '@/update/gate/gateState';

/**
 * A link can start the app, or bring it up, under a finger that taps on, as in a game: it would send what stands half
 * written.
 */
export function OpenedGuard() {
  const arrivedAt = gate.use((state) => state.arrivedAt);
  const { isUnread, noteTap } = useUnread(true, `${arrivedAt}`);
  return isUnread && <PressGuard onTap={noteTap} />;
}
