import { useEffect, useState } from 'react';
import { readStartLink } from '@/platform/system/systemLinks';
import { noteBroughtUp } from '@/ui/controls/meantHere';
import { useUnread } from '@/ui/controls/unread';
import { PressGuard } from '@/ui/sheets/PressGuard';
import { gate } from '@/update/gate/gateState';

/**
 * A link can start the app, or bring it up, under a finger that taps on, as in a game: it would send what stands half
 * written. Who starts the app themselves waits for nothing.
 */
export function OpenedGuard() {
  const arrivedAt = gate.use((state) => state.arrivedAt);
  const [startedBy, setStartedBy] = useState<string | null>(null);
  useEffect(() => {
    void readStartLink().then(setStartedBy);
  }, []);
  const broughtUpBy = arrivedAt ? `${arrivedAt}` : startedBy;
  useEffect(() => {
    if (broughtUpBy) noteBroughtUp();
  }, [broughtUpBy]);
  const { isUnread, noteTap } = useUnread(true, broughtUpBy);
  return isUnread && <PressGuard onTap={noteTap} />;
}
