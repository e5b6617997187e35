import { useState } from 'react';
import { useTranslation } from '@/i18n/translation';
import { pause } from '@/lib/pause';
import { AccountButton } from '@/ui/controls/AccountButton';
import { AccountSegments } from '@/ui/controls/AccountSegments';
import { AppSwitch } from '@/ui/controls/AppSwitch';
import { ErrorLine } from '@/ui/controls/ErrorLine';
import { PillButton } from '@/ui/controls/PillButton';
import { UnderlineTabs } from '@/ui/controls/UnderlineTabs';
import { UnreadBadge } from '@/ui/controls/UnreadBadge';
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
      <Sample title="UnderlineTabs">
        <UnderlineTabs
          value={tab}
          onChange={setTab}
          tabs={[
            { key: 'messages', label: t('tabs.messages') },
            { key: 'history', label: t('tabs.history') },
            { key: 'apps', label: t('tabs.files') },
          ]}
        />
      </Sample>
      <Sample title="AccountSegments">
        {[false, true].map((disabled) => (
          <AccountSegments
            key={String(disabled)}
            label={t('common.more')}
            value={tab}
            onChange={setTab}
            disabled={disabled}
            options={[
              { value: 'messages', label: t('tabs.messages') },
              { value: 'history', label: t('tabs.history') },
              { value: 'apps', label: t('tabs.files') },
            ]}
          />
        ))}
      </Sample>
      <Sample title="UnreadBadge" row>
        <UnreadBadge count={3} />
        <UnreadBadge count={42} />
        <UnreadBadge count={250} />
        <UnreadBadge count={7} quiet />
      </Sample>
      <Sample title="ShimmerText, ElapsedTime" row>
        <ShimmerText style={font.body}>{t('common.loadingMore')}</ShimmerText>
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
