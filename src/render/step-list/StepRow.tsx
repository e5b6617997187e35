import { useQuery } from '@tanstack/react-query';
import { memo, useMemo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { session } from '@/api/session/session';
import type { ToolRow } from '@/conversations/reply/toolRows';
import { skillName } from '@/i18n/catalogNames';
import { agentsDone, liveStepLabel, runningLabel } from '@/render/steps/labels/runningLabel';
import { describeTool, detailText } from '@/render/steps/labels/stepDescription';
import { type StepWording, textForReader, useStepWording } from '@/render/steps/labels/stepWording';
import { filledText, inputFields, toolName } from '@/render/steps/rows/toolInput';
import { getToolDisplayStatus, type ToolDisplayStatus } from '@/render/steps/rows/toolRows';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { activityStyles } from './activityStyles';
import { LineLabel } from './LineLabel';
import { StepDetails } from './StepDetails';
import { BrandBadge, StepMark } from './StepMark';
import { type ToggleStep, useStepTree } from './stepTree';
import { isAgentStep } from './workflowState';

type RowProps = { step: ToolRow; open: boolean; onToggle: ToggleStep; detailsLoading: boolean };

export const StepRow = memo(function StepRow(props: RowProps) {
  const wording = useStepWording();
  const skillId = toolName(props.step) === 'use_skill' && filledText(inputFields(props.step).skill_id);
  return skillId ? (
    <SkillLine {...props} wording={wording} skillId={skillId} />
  ) : (
    <StepLine {...props} wording={wording} />
  );
});

type StepLineProps = RowProps & { wording: StepWording };

/** The step has only the skill's id, so the name is loaded here. */
function SkillLine({ skillId, wording, ...props }: StepLineProps & { skillId: string }) {
  const { data: skill } = useQuery({
    queryKey: ['skill', session.getUserId(), skillId],
    queryFn: () => api.getSkill(skillId),
  });
  const withSkillName = useMemo(() => {
    const name = skill && skillName(skill, wording.language);
    return name ? { ...wording, skills: [{ id: skillId, name }] } : wording;
  }, [wording, skill, skillId]);
  return <StepLine {...props} wording={withSkillName} />;
}

function StepLine({ step, open, onToggle, detailsLoading, wording }: StepLineProps) {
  const { colors } = useTheme();
  const styles = activityStyles(colors);
  const line = useRef<View>(null);

  const description = describeTool(step, wording);
  const status = getToolDisplayStatus(step);
  const running = step.status === 'running';
  const label = running ? runningLabel(step, wording, description) : description.label;
  const text = label + detailText(step, description.detail, wording);
  const ending = statusEnding(step, status, wording);

  return (
    <View>
      <Touchable
        ref={line}
        accessibilityState={{ expanded: open, busy: running }}
        onPress={() => onToggle(step.id, !open, line.current)}
        style={({ pressed }) => [styles.line, pressed && styles.pressed]}
      >
        <StepMark status={status} />
        {description.brand && <BrandBadge brand={description.brand} />}
        <LineLabel text={text} ending={ending} lines={open ? 2 : 1} />
        <Ionicons name={open ? 'chevron-down' : 'chevron-forward'} size={14} color={colors.textFaint} />
      </Touchable>
      {running && !open && isAgentStep(step) && <NewestChild parent={step.id} wording={wording} />}
      {open && (
        <StepDetails
          step={step}
          inCloudBrowser={description.browser === true}
          detailsLoading={detailsLoading}
        />
      )}
    </View>
  );
}

function statusEnding(step: ToolRow, status: ToolDisplayStatus, wording: StepWording): string {
  const progress = toolName(step) === 'workflow' && agentsDone(step, wording);
  const isWaiting = status === 'waiting' || status === 'pending' || status === 'queued';
  return [progress, isWaiting && textForReader(wording, `botCapabilities.status.${status}`)]
    .map((part) => (part ? ` · ${part}` : ''))
    .join('');
}

/** What an agent is doing now, while its own steps are folded away. */
function NewestChild({ parent, wording }: { parent: string; wording: StepWording }) {
  const styles = activityStyles(useTheme().colors);
  const newest = useStepTree().children.get(parent)?.at(-1);
  if (!newest) return null;
  const { label, detail } = describeTool(newest, wording);
  return (
    <Text numberOfLines={1} style={[styles.under, rowStyles.newest]}>
      {newest.status === 'running'
        ? liveStepLabel(newest, wording)
        : label + detailText(newest, detail, wording)}
    </Text>
  );
}

const rowStyles = StyleSheet.create({ newest: { marginLeft: 22, marginBottom: 6 } });
