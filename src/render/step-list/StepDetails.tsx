import { useMemo } from 'react';
import { View } from 'react-native';
import type { ToolRow } from '@/conversations/reply/toolRows';
import { useTranslation } from '@/i18n/translation';
import { pushPage } from '@/navigation/openRoutes';
import { PlainCode } from '@/render/code/PlainCode';
import { PillButton } from '@/ui/controls/PillButton';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { AgentDetails } from './AgentDetails';
import { activityStyles } from './activityStyles';
import { DetailSection } from './DetailSection';
import { ResultBody } from './ResultBody';
import { formattedText } from './toolResult';
import { isAgentStep } from './workflowState';

type StepDetailsProps = { step: ToolRow; inCloudBrowser: boolean; detailsLoading: boolean };

export function StepDetails({ step, inCloudBrowser, detailsLoading }: StepDetailsProps) {
  const { t } = useTranslation();
  const styles = activityStyles(useTheme().colors);
  return (
    <View style={styles.details}>
      {inCloudBrowser && (
        <PillButton small label={t('computerScreen.open')} onPress={() => pushPage('/browser')} />
      )}
      {isAgentStep(step) ? (
        <AgentDetails step={step} detailsLoading={detailsLoading} />
      ) : step.detailsOmitted ? (
        <Text style={styles.note}>{t(detailsLoading ? 'common.loading' : 'chat.toolDetailsNotSaved')}</Text>
      ) : (
        <RequestAndResult step={step} detailsLoading={detailsLoading} />
      )}
    </View>
  );
}

function RequestAndResult({ step, detailsLoading }: { step: ToolRow; detailsLoading: boolean }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = activityStyles(colors);
  const request = useMemo(() => formattedText(step.input), [step.input]);
  const running = step.status === 'running';
  const hasOutput = step.output !== undefined && step.output !== null && step.output !== '';
  const progress = running && step.progress;
  const cutNote = t('chat.toolDetailsTruncated');

  return (
    <>
      {step.detailsTruncated && (
        <Text style={styles.note}>
          {detailsLoading && step.detailsDeferred ? t('common.loading') : cutNote}
        </Text>
      )}
      {request.text ? (
        <DetailSection
          title={t('chat.toolRequest')}
          note={request.isCut && !step.detailsTruncated && cutNote}
          maxHeight={280}
        >
          <PlainCode code={request.text} />
        </DetailSection>
      ) : null}
      {progress ? (
        <DetailSection
          title={t('chat.toolResponse')}
          note={step.progressTruncated === true && t('chat.toolProgressTruncated')}
          maxHeight={180}
          followsEnd
        >
          <PlainCode code={progress} />
        </DetailSection>
      ) : !running || hasOutput ? (
        <DetailSection title={t('chat.toolResponse')} maxHeight={280}>
          {hasOutput ? (
            <ResultBody
              output={step.output}
              color={colors.textDim}
              showTruncationNote={!step.detailsTruncated}
            />
          ) : (
            <Text style={styles.note}>{t('chat.toolNoResult')}</Text>
          )}
        </DetailSection>
      ) : null}
    </>
  );
}
