import {
  ComputerStatePanel,
  ReconnectPill,
  StateIcon,
  TopNote,
  ViewOnlyHint,
} from '@/computers/page-chrome/StatePanels';
import { useTranslation } from '@/i18n/translation';
import { cutText } from '@/lib/cutText';
import type { BrowserSession } from './browserSession';
import { pageNote } from './pageNotes';

const MARGIN_TOP = 10;
const MAX_REASON_LENGTH = 500;

type BrowserNotesProps = { session: BrowserSession; isViewOnlyHinted: boolean; topInset: number };

export function BrowserNotes({ session, isViewOnlyHinted, topInset }: BrowserNotesProps) {
  const { t } = useTranslation();
  const { state, retry } = session;
  const note = state.use((now) => pageNote(now, isViewOnlyHinted));
  const isForMiniApp = state.use((now) => now.isForMiniApp);
  const reason = state.use(({ page }) => cutText(page.reason ?? '', MAX_REASON_LENGTH));
  const top = MARGIN_TOP + topInset;
  const connecting = t(isForMiniApp ? 'browser.connecting' : 'computer.statusConnecting');
  const reconnecting = t('browser.reconnecting');
  switch (note) {
    case 'asleep':
      return isForMiniApp ? (
        <ComputerStatePanel icon={<StateIcon name="globe-outline" />} body={t('browser.emptyHint')} />
      ) : (
        <ComputerStatePanel
          icon={<StateIcon name="moon-outline" />}
          title={t('computer.statusAsleep')}
          body={t('computer.asleepHint')}
        />
      );
    case 'connecting':
      return <ComputerStatePanel spinner body={connecting} />;
    case 'reconnecting':
      return <ComputerStatePanel spinner body={reconnecting} onRetry={retry} />;
    case 'waiting for picture':
      return isForMiniApp && <ReconnectPill label={connecting} top={top} onRetry={retry} />;
    case 'reconnecting picture':
      return <ReconnectPill label={isForMiniApp ? reconnecting : undefined} top={top} onRetry={retry} />;
    case 'failed':
      return <TopNote alert text={t('browser.controlFailed')} top={top} />;
    case 'tap first':
      return <TopNote alert text={t('computerScreen.tapFirst')} top={top} />;
    case 'view only':
      return <ViewOnlyHint top={top} />;
    case 'needs user':
      return <TopNote text={reason || t('browser.handBackHint')} isFromAssistant={reason !== ''} top={top} />;
    default:
      return null;
  }
}
