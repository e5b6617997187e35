/*
 * Shows what accompanies a reply: status lines, thoughts, tool steps, a plan, reply actions and
 * model marks. Thoughts, steps and the plan take their content from `stepSamples`, so a new entry
 * there under `stepSamples` gets its own titled sample. The section itself keeps no state; each
 * `Activity` remembers whether it is open, so samples open and close independently.
 */
import { type ComponentProps, useState } from 'react';
import Svg, { Path } from 'react-native-svg';
import { PlanCard } from '@/render/step-list/PlanCard';
import { ToolActivity } from '@/render/step-list/ToolActivity';
import { MODEL_BRAND_MARKS } from '@/render/steps/brands/modelBrandMarks';
import { MessageFeedback } from '@/render/steps/reply-actions/MessageFeedback';
import { ReplyIcon, type ReplyIconName } from '@/render/steps/reply-actions/ReplyIcon';
import { AssistantMark } from '@/render/steps/status/AssistantMark';
import { LiveStatus } from '@/render/steps/status/LiveStatus';
import { Sample } from '@/ui/gallery/Sample';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { planSample, stepSamples, thoughtSample } from './stepSamples';

/**
 * Lies 68 seconds, or 1 min 8 s, before the module loaded. As a constant it stays put; computed in
 * the component, it would move forward with each render.
 */
const BEGAN = Date.now() - 68_000;
/**
 * The type rejects a name that has no icon, but a newly added icon doesn't appear here by itself.
 * The names are also the React keys, so none may occur twice.
 */
const ACTIONS: readonly ReplyIconName[] = ['copy', 'check', 'retry', 'share', 'branch', 'credits'];

/**
 * The thoughts come in three states: still running, finished with a duration, and a duration
 * without a summary. A model mark without its own colour takes the theme's text colour, so it
 * changes with the theme.
 */
export function StepsSection() {
  const { colors } = useTheme();
  return (
    <>
      <Sample title="Assistant">
        <AssistantMark color={colors.text} />
        <LiveStatus />
        <LiveStatus label="Reading file: notes.md" since={BEGAN} />
        <LiveStatus thinking label="Checking the upload limits of every harbour in the north" since={BEGAN} />
      </Sample>
      <Sample title="Thoughts">
        <Activity summary={thoughtSample} thinkingRunning streaming autoOpen />
        <Activity summary={thoughtSample} thinkingDuration={8} thinkingTruncated />
        <Activity thinkingDuration={8} />
      </Sample>
      {Object.entries(stepSamples).map(([title, tools]) => (
        <Sample key={title} title={title}>
          <Activity tools={tools} />
        </Sample>
      ))}
      <Sample title="Plan">
        <PlanCard items={planSample} streaming />
      </Sample>
      <Sample title="Reply actions" row>
        {ACTIONS.map((name) => (
          <ReplyIcon key={name} name={name} color={colors.textDim} />
        ))}
        <MessageFeedback conversationId="gallery" messageId="one" initialRating="up" />
        <MessageFeedback conversationId="gallery" messageId="two" initialRating="down" />
      </Sample>
      <Sample title="Models" row>
        {[...MODEL_BRAND_MARKS].map(([name, { viewBox, path, color, fillRule }]) => (
          <Svg key={name} width={24} height={24} viewBox={viewBox}>
            <Path d={path} fill={color ?? colors.text} fillRule={fillRule} />
          </Svg>
        ))}
      </Sample>
    </>
  );
}

/**
 * Holds the open state for a `ToolActivity`, which gets it as `expanded` and reports changes back.
 */
function Activity(props: ComponentProps<typeof ToolActivity>) {
  // `autoOpen` counts for the first render only, as `useState` ignores later values. Samples
  // without it start with undefined.
  const [open, setOpen] = useState(props.autoOpen);
  // These two stand after the spread so that they win over props of the same name.
  return <ToolActivity {...props} expanded={open} onExpandedChange={setOpen} />;
}
