/*
 * Gallery page that shows the assistant's mark, the live status, thoughts and each set of sample
 * steps. The samples are fixed data; only whether an activity is open can change, and the local
 * Activity wrapper holds that.
 */
import { type ComponentProps, useState } from 'react';
import { View } from 'react-native';
import { Sample } from '@/ui/gallery/Sample';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { ToolActivity } from '../activity/ToolActivity';
import { AssistantMark } from '../status/AssistantMark';
import { LiveStatus } from '../status/LiveStatus';
import { stepSamples, thoughtSample } from './stepSamples';

/**
 * Taken once when the module loads, so both running samples share a start and begin at about 1m
 * 8s.
 */
const BEGAN = Date.now() - 68_000;

/** What a reply shows beside its text, in every state. */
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
    </>
  );
}

/**
 * ToolActivity is told from outside whether it is expanded, so each sample needs its own state.
 * The two props after the spread override any passed in.
 */
function Activity(props: ComponentProps<typeof ToolActivity>) {
  // autoOpen only sets the start; later taps change the state alone.
  const [open, setOpen] = useState(props.autoOpen);
  return (
    <View>
      <ToolActivity {...props} expanded={open} onExpandedChange={setOpen} />
    </View>
  );
}
