import { useQueryClient } from '@tanstack/react-query';
import { memo, useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import type { ToolRow } from '@/conversations/reply/toolRows';
import { useTranslation } from '@/i18n/translation';
import { ChatMarkdown } from '@/render/ChatMarkdown';
import { useStepWording } from '@/render/steps/labels/stepWording';
import { nestToolRows } from '@/render/steps/rows/toolRowGroups';
import { getToolActivityRows } from '@/render/steps/rows/toolRows';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { ShimmerText } from '@/ui/text/ShimmerText';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { activityStyles } from './activityStyles';
import { activitySummary, botChanges, thoughtFor } from './activitySummary';
import { FollowEndScroll } from './FollowEndScroll';
import { LineLabel } from './LineLabel';
import { StepRow } from './StepRow';
import { StepTreeContext, type ToggleStep } from './stepTree';

type OpenSteps = Readonly<Record<string, boolean>>;

/** Loads the details that a saved reply leaves out. */
export type DetailsHandle = { readonly loading: boolean; readonly request: () => void };

export type ToolActivityProps = {
  tools?: readonly ToolRow[] | null;
  /** The thinking, as markdown. */
  summary?: string | null;
  streaming?: boolean;
  thinkingRunning?: boolean;
  thinkingTruncated?: boolean;
  /** Seconds. */
  thinkingDuration?: number | null;
  /** Whether the view is open. When undefined, `autoOpen` opens it if there are thoughts. */
  expanded?: boolean;
  autoOpen?: boolean;
  onExpandedChange?: (open: boolean, line: View | null) => void;
  /** Open steps by id. When undefined, the view keeps them itself. */
  expandedTools?: OpenSteps;
  onToolExpandedChange?: ToggleStep;
  /**
   * Passed to `onDisclosureLayout` whenever the height may have changed, so that the pressed line can be kept
   * in place.
   */
  layoutToken?: unknown;
  onDisclosureLayout?: (token: unknown) => void;
  details?: DetailsHandle | null;
};

/** The assistant's thoughts and steps for a reply, folded into one line. */
export const ToolActivity = memo(function ToolActivity({
  tools,
  summary,
  streaming = false,
  thinkingRunning = false,
  thinkingTruncated = false,
  thinkingDuration,
  expanded,
  autoOpen = false,
  onExpandedChange,
  expandedTools,
  onToolExpandedChange,
  layoutToken,
  onDisclosureLayout,
  details,
}: ToolActivityProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = activityStyles(colors);
  const wording = useStepWording();
  const line = useRef<View>(null);

  const rows = getToolActivityRows(tools);
  const stepSummary = useMemo(() => activitySummary(rows, wording), [rows, wording]);
  const thoughts = summary?.trim() ? summary : '';
  const open = expanded ?? (autoOpen && thoughts !== '');
  const done = !streaming && !thinkingRunning;
  const duration = done ? thoughtFor(thinkingDuration, wording) : '';
  const label = stepSummary?.label ?? (duration || t('chat.thinkingSummary'));
  const ending = stepSummary?.ending ?? '';

  useFullDetails(open, details, thinkingTruncated || rows.some(isIncomplete));
  useBotRefresh(rows);
  const reportLayout = useCallback(() => {
    if (layoutToken !== undefined) onDisclosureLayout?.(layoutToken);
  }, [layoutToken, onDisclosureLayout]);
  useEffect(reportLayout, [reportLayout]);

  if (!stepSummary && !thoughts && !(thinkingDuration && thinkingDuration >= 1)) return null;
  const canOpen = stepSummary !== null || thoughts !== '' || thinkingTruncated;
  return (
    <View onLayout={reportLayout}>
      <Touchable
        ref={line}
        disabled={!canOpen}
        accessibilityLabel={label + ending}
        accessibilityState={{
          busy: thinkingRunning || stepSummary?.running,
          ...(canOpen && { expanded: open }),
        }}
        onPress={() => onExpandedChange?.(!open, line.current)}
        style={({ pressed }) => [styles.line, pressed && styles.pressed]}
      >
        {stepSummary?.icon && <Ionicons name={stepSummary.icon} size={15} color={colors.textDim} />}
        {stepSummary?.live ? (
          <ShimmerText style={styles.label}>{label}</ShimmerText>
        ) : (
          <LineLabel text={label} ending={ending} lines={stepSummary && !open ? 1 : 2} />
        )}
        {canOpen && (
          <Ionicons name={open ? 'chevron-down' : 'chevron-forward'} size={14} color={colors.textFaint} />
        )}
      </Touchable>
      {open && thoughts !== '' && (
        <Thoughts
          text={thoughts}
          duration={stepSummary ? duration : ''}
          running={thinkingRunning}
          selectable={!streaming}
          note={thinkingTruncated && t(details?.loading ? 'common.loading' : 'chat.thinkingSummaryTruncated')}
        />
      )}
      {open && stepSummary && (
        <Steps
          rows={rows}
          expandedTools={expandedTools}
          onToolExpandedChange={onToolExpandedChange}
          detailsLoading={details?.loading === true}
        />
      )}
    </View>
  );
});

const isIncomplete = ({ detailsDeferred, detailsOmitted }: ToolRow) =>
  Boolean(detailsDeferred || detailsOmitted);

/** Loads details that are missing once the view is open. */
function useFullDetails(open: boolean, details: DetailsHandle | null | undefined, needed: boolean) {
  useEffect(() => {
    if (open && needed) details?.request();
  }, [open, needed, details]);
}

const BOT_QUERIES: readonly unknown[] = ['bot', 'bots', 'bot-conversation', 'threads'];

/** Reloads the user's assistants after a step has changed one of them. */
function useBotRefresh(rows: readonly ToolRow[]) {
  const client = useQueryClient();
  const handledSteps = useRef(new Set<string>());
  useEffect(() => {
    const newChanges = botChanges(rows).filter(({ id }) => !handledSteps.current.has(id));
    if (!newChanges.length) return;
    for (const { id } of newChanges) handledSteps.current.add(id);
    void client.invalidateQueries({ predicate: ({ queryKey }) => BOT_QUERIES.includes(queryKey[0]) });
  }, [rows, client]);
}

type ThoughtsProps = {
  text: string;
  duration: string;
  running: boolean;
  selectable: boolean;
  note: string | false;
};

function Thoughts({ text, duration, running, selectable, note }: ThoughtsProps) {
  const { colors } = useTheme();
  const styles = activityStyles(colors);
  const { height } = useWindowDimensions();
  return (
    <View style={[styles.section, styles.rule]}>
      {duration ? <Text style={styles.heading}>{duration}</Text> : null}
      <FollowEndScroll maxHeight={Math.min(240, height * 0.3)} followsEnd={running}>
        <ChatMarkdown
          content={text}
          fg={colors.textDim}
          compact
          flushBottom
          selectable={selectable}
          live={running}
        />
      </FollowEndScroll>
      {note ? <Text style={styles.note}>{note}</Text> : null}
    </View>
  );
}

type StepsProps = Pick<ToolActivityProps, 'expandedTools' | 'onToolExpandedChange'> & {
  rows: readonly ToolRow[];
  detailsLoading: boolean;
};

function Steps({ rows, expandedTools, onToolExpandedChange, detailsLoading }: StepsProps) {
  const { t } = useTranslation();
  const { top, children } = nestToolRows(rows);
  const [ownOpenSteps, setOwnOpenSteps] = useState<OpenSteps>({});
  const openSteps = expandedTools ?? ownOpenSteps;

  const toggle = useCallback<ToggleStep>(
    (id, open, line) => {
      if (onToolExpandedChange) onToolExpandedChange(id, open, line);
      else setOwnOpenSteps((before) => ({ ...before, [id]: open }));
    },
    [onToolExpandedChange],
  );
  const tree = useMemo(() => {
    const renderRow = (step: ToolRow) => (
      <StepRow
        key={step.id}
        step={step}
        open={openSteps[step.id] === true}
        onToggle={toggle}
        detailsLoading={detailsLoading}
      />
    );
    return { children, renderRow };
  }, [children, openSteps, toggle, detailsLoading]);
  return (
    <StepTreeContext value={tree}>
      <View accessibilityLabel={t('chat.activityTitle')}>{top.map(tree.renderRow)}</View>
    </StepTreeContext>
  );
}
