/*
 * Shows the details of a step that hands work to an agent: its task, its progress, the agents of a
 * workflow, the steps nested under it and finally its result. `AgentDetails` reads the step once
 * and decides about the upper sections, while the parts below return null when they have nothing
 * to show. The kind of tool and the running status decide which field of the step supplies the
 * text, and `agentOutput` and `ExpertProgress` split an expert's text so that it doesn't appear
 * twice.
 */
import { StyleSheet, View } from 'react-native';
import type { ToolRow } from '@/conversations/reply/toolRows';
import { useTranslation } from '@/i18n/translation';
import { ChatMarkdown } from '@/render/ChatMarkdown';
import { PlainCode } from '@/render/code/PlainCode';
import { useStepWording } from '@/render/steps/labels/stepWording';
import { filledText, inputFields, positiveNumber, toolName } from '@/render/steps/rows/toolInput';
import { Spinner } from '@/ui/controls/Spinner';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { space } from '@/ui/theme/scales';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { activityStyles } from './activityStyles';
import { DetailSection } from './DetailSection';
import { useStepTree } from './stepTree';
import { asText, boundedText, textEnd } from './toolResult';
import {
  agentMeta,
  expertReport,
  type WorkflowAgent,
  type WorkflowState,
  workflowPhases,
} from './workflowState';

type AgentDetailsProps = { step: ToolRow; detailsLoading: boolean };

const NO_STATE: WorkflowState = {};
const MAX_REPORT_LENGTH = 20_000;

export function AgentDetails({ step, detailsLoading }: AgentDetailsProps) {
  const { t } = useTranslation();
  const wording = useStepWording();
  const { colors } = useTheme();
  const styles = activityStyles(colors);
  const name = toolName(step);
  const input = inputFields(step);
  const state = step.state ?? NO_STATE;
  const running = step.status === 'running';
  const meta = agentMeta(state, wording);
  // The field with the task depends on the tool: `script` for a workflow, `task` for an expert,
  // `prompt` for other agents. `isCut` leads to a note in the section, so readers know that the
  // text goes on.
  const { text: task, isCut } = boundedText(
    filledText(name === 'workflow' ? input.script : name === 'expert_task' ? input.task : input.prompt),
  );
  const note = isCut && t('chat.toolDetailsTruncated');

  return (
    <>
      {meta ? <Text style={styles.note}>{meta}</Text> : null}
      {step.detailsOmitted && (
        <Text style={styles.note}>{t(detailsLoading ? 'common.loading' : 'chat.toolDetailsNotSaved')}</Text>
      )}
      {task ? (
        <DetailSection
          title={t(name === 'workflow' ? 'chat.workflowScript' : 'chat.agentTask')}
          note={note}
          maxHeight={200}
        >
          {name === 'workflow' ? (
            <PlainCode code={task} />
          ) : (
            <Text selectable style={styles.under}>
              {task}
            </Text>
          )}
        </DetailSection>
      ) : null}
      {running && name === 'expert_task' && <ExpertProgress progress={step.progress ?? ''} />}
      <WorkflowAgents state={state} />
      <NestedSteps parent={step.id} />
      <Report step={step} />
    </>
  );
}

/**
 * Trims each line and drops blank ones, so " a\n\n b" is shown as "a" and "b" on consecutive
 * lines. Without a line left, there is no section, not even a heading.
 */
function ExpertProgress({ progress }: { progress: string }) {
  const { t } = useTranslation();
  const styles = activityStyles(useTheme().colors);
  const lines = progress
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean);
  if (!lines.length) return null;
  return (
    <DetailSection title={t('chat.agentSteps')} maxHeight={180} followsEnd>
      <Text style={styles.under}>{lines.join('\n')}</Text>
    </DetailSection>
  );
}

/**
 * Looks up the steps whose parent is this one and draws them with the `renderRow` of the
 * surrounding step tree. `map` also passes the index and the array, so an optional second
 * parameter added to `renderRow` would receive the index.
 */
function NestedSteps({ parent }: { parent: string }) {
  const { t } = useTranslation();
  const styles = activityStyles(useTheme().colors);
  const { children, renderRow } = useStepTree();
  const steps = children.get(parent);
  if (!steps) return null;
  return (
    <View style={styles.section}>
      <Text style={styles.heading}>{t('chat.agentSteps')}</Text>
      <View style={styles.rule}>{steps.map(renderRow)}</View>
    </View>
  );
}

/** An expert's progress isn't included, because `ExpertProgress` shows it. */
function agentOutput(step: ToolRow): unknown {
  // A running expert gives an empty text, which makes `Report` return null. Once it has ended,
  // `expertReport` takes the report out of the output. Other agents show their progress while
  // running and their output afterwards.
  const running = step.status === 'running';
  if (toolName(step) === 'expert_task') return running ? '' : expertReport(step.output);
  return running ? step.progress : step.output;
}

/**
 * The state may be absent and `agents` may be something other than a list, so both are checked
 * before the length is read.
 */
const hasAgents = ({ state }: ToolRow) => Array.isArray(state?.agents) && state.agents.length > 0;

/**
 * Shows the agent's text, live and scrolled to the end while the step runs, and selectable once it
 * has ended.
 */
function Report({ step }: { step: ToolRow }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = activityStyles(colors);
  const name = toolName(step);
  const running = step.status === 'running';
  // The result of a workflow is already shown with its agents.
  const isShownAbove = name === 'workflow' && step.status === 'completed' && hasAgents(step);
  const text = textEnd(asText(agentOutput(step)), MAX_REPORT_LENGTH);
  // With omitted details, the note in `AgentDetails` stands instead of the report. A running step
  // without text shows nothing yet, but one that has ended without text gets the line that says
  // there was no result. A workflow that failed still shows its output here, even if its agents
  // are listed above.
  if (step.detailsOmitted || isShownAbove || (running && !text)) return null;
  return (
    <DetailSection title={t('chat.toolResponse')} maxHeight={280} followsEnd={running}>
      {text.trim() ? (
        <ChatMarkdown
          content={text}
          fg={colors.textDim}
          compact
          flushBottom
          selectable={!running}
          live={running}
        />
      ) : (
        <Text style={styles.note}>{t('chat.toolNoResult')}</Text>
      )}
    </DetailSection>
  );
}

/**
 * Lists the agents under the titles of their phases, and shows nothing if `workflowPhases` finds
 * none.
 */
export function WorkflowAgents({ state }: { state: WorkflowState }) {
  const { t } = useTranslation();
  const styles = activityStyles(useTheme().colors);
  const phases = workflowPhases(state, useStepWording());
  if (!phases.length) return null;
  // Stands in for a missing or zero `agents_total`: two phases with 2 and 3 agents give a total of
  // 5.
  const count = phases.reduce((sum, { agents }) => sum + agents.length, 0);
  const label = t('chat.workflowAgentsDone', {
    done: positiveNumber(state.agents_done),
    total: positiveNumber(state.agents_total) || count,
  });
  // The numbers of finished and total agents are only in the accessibility label; the visible
  // heading doesn't contain them.
  return (
    <View accessibilityLabel={label} style={styles.section}>
      <Text style={styles.heading}>{t('chat.workflowAgents')}</Text>
      {phases.map(({ phase, title, agents }) => (
        <View key={phase} style={agentStyles.phase}>
          {title ? <Text style={styles.note}>{title}</Text> : null}
          {agents.map((agent, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: agents are only added at the end of a phase
            <Agent key={index} agent={agent} />
          ))}
        </View>
      ))}
    </View>
  );
}

/**
 * Draws one agent with a mark for its state, a line of label, failure and meta, and its result. A
 * state other than "running" or "failed" gets the checkmark.
 */
function Agent({ agent: { state, label, meta, result } }: { agent: WorkflowAgent }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = activityStyles(colors);
  // Either false or the translated word. `filter(Boolean)` drops it along with an empty label or
  // meta, so no separator is left without text beside it.
  const failed = state === 'failed' && t('botCapabilities.status.failed');
  const { text, isCut } = boundedText(result);
  return (
    <View style={agentStyles.agent}>
      <View style={agentStyles.mark}>
        {state === 'running' ? (
          <Spinner size={14} />
        ) : (
          <Ionicons
            name={state === 'failed' ? 'alert-circle-outline' : 'checkmark'}
            size={14}
            color={colors.textDim}
          />
        )}
      </View>
      <View style={agentStyles.texts}>
        <Text style={[styles.under, { color: colors.text }]}>
          {[label, failed, meta].filter(Boolean).join(' · ')}
        </Text>
        {isCut && <Text style={styles.note}>{t('chat.toolDetailsTruncated')}</Text>}
        {text ? <Text style={styles.under}>{text}</Text> : null}
      </View>
    </View>
  );
}

/**
 * The mark is as wide as the spinner and the icon, 14, so the texts of all agents start at the
 * same place whichever is shown. `minWidth: 0` lets long texts shrink and wrap within the row on
 * the web.
 */
const agentStyles = StyleSheet.create({
  phase: { gap: space.xs, marginBottom: space.xs },
  agent: { flexDirection: 'row', gap: space.sm },
  mark: { width: 14, height: 18, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, minWidth: 0 },
});
