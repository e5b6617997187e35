import { useState } from 'react';
import { useTranslation } from '@/i18n/translation';
import { pause } from '@/lib/pause';
import { AccountButton } from '@/ui/controls/AccountButton';
import { AccountSegments } from '@/ui/controls/AccountSegments';
import { AppSwitch } from '@/ui/controls/AppSwitch';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PillButton } from '@/ui/controls/PillButton';
import { ChipTabs, UnderlineTabs } from '@/ui/controls/Tabs';
import { CountBadge, UnreadBadge } from '@/ui/controls/UnreadBadge';
import { useAttempt } from '@/ui/controls/useAttempt';
import { ElapsedTime } from '@/ui/text/ElapsedTime';
import { ShimmerText } from '@/ui/text/ShimmerText';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { Sample } from './Sample';

export function ControlsSection() {
  const { colors, font } = useTheme();
  const { t } = useTranslation();
  const [on, setOn] = useState(true);
  const [tab, setTab] = useState<'messages' | 'history' | 'apps'>('messages');
  const [startedAt] = useState(Date.now);
  const press = () => setOn(!on);
  const tabs = [
    { key: 'messages', label: t('tabs.messages') },
    { key: 'history', label: t('search.chats'), badge: <CountBadge count={3} /> },
    { key: 'apps', label: t('tabs.files') },
  ] as const;
  const segments = {
    label: t('common.more'),
    value: tab,
    onChange: setTab,
    options: tabs.map(({ key, label }) => ({ value: key, label })),
  };
  return (
    <>
      <Sample title="AccountButton, useAttempt, ErrorLine">
        <FailingAction />
      </Sample>
      <Sample title="AccountButton compact, secondary" row>
        <AccountButton compact label={t('common.save')} onPress={press} />
        <AccountButton compact secondary label={t('common.cancel')} onPress={press} />
        <AccountButton compact label={t('common.save')} onPress={press} disabled />
      </Sample>
      <Sample title="PillButton" row>
        <PillButton label={t('common.save')} onPress={press} primary />
        <PillButton label={t('common.cancel')} onPress={press} />
        <PillButton label={t('common.retry')} onPress={press} small />
        <PillButton label={t('common.save')} onPress={press} primary loading />
        <PillButton label={t('common.save')} onPress={press} primary disabled />
      </Sample>
      <Sample title="AppSwitch" row>
        <AppSwitch value={on} onValueChange={setOn} accessibilityLabel={t('common.more')} />
        <AppSwitch value={!on} onValueChange={press} accessibilityLabel={t('common.more')} />
        <AppSwitch value disabled accessibilityLabel={t('common.more')} />
      </Sample>
      <Sample title="UnderlineTabs, ChipTabs">
        <UnderlineTabs value={tab} onChange={setTab} tabs={tabs} />
        <UnderlineTabs equal inset={0} value={tab} onChange={setTab} tabs={tabs.slice(0, 2)} />
        <ChipTabs value={tab} onChange={setTab} tabs={tabs} />
      </Sample>
      <Sample title="AccountSegments">
        <AccountSegments {...segments} />
        <AccountSegments {...segments} disabled />
        <AccountSegments {...segments} ink />
        <AccountSegments {...segments} compact />
        <AccountSegments {...segments} compact ink />
      </Sample>
      <Sample title="UnreadBadge" row>
        <UnreadBadge count={3} />
        <UnreadBadge count={42} />
        <UnreadBadge count={250} />
        <UnreadBadge count={7} quiet />
      </Sample>
      <Sample title="ShimmerText, ElapsedTime" row>
        <ShimmerText style={font.body}>{t('common.loading')}</ShimmerText>
        <ElapsedTime since={startedAt} color={colors.textDim} />
      </Sample>
    </>
  );
}

function FailingAction() {
  const { t } = useTranslation();
  const { busy, error, attempt } = useAttempt();
  const fail = async () => {
    await pause(1000);
    throw new Error('Network error');
  };
  return (
    <>
      <ErrorLine text={error} />
      <AccountButton label={t('common.save')} loading={busy} onPress={() => attempt(fail)} />
    </>
  );
}
