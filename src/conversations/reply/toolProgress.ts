import type { EventOf } from './streamEvents';
import type { ToolRow } from './toolRows';

const MAX_PROGRESS_BYTES = 4096;

const isLowSurrogate = (unit: number) => unit >= 0xdc00 && unit <= 0xdfff;
const isHighSurrogate = (unit: number) => unit >= 0xd800 && unit <= 0xdbff;
/** The size in UTF-8 of a character that isn't part of a pair. */
const bytesOf = (unit: number) => (unit < 0x80 ? 1 : unit < 0x800 ? 2 : 3);

/** The end of the text, without cutting an emoji in two. */
export function localOutputTail(text: string): string {
  let start = text.length;
  let bytes = 0;
  while (start > 0) {
    const unit = text.charCodeAt(start - 1);
    const pair = isLowSurrogate(unit) && start > 1 && isHighSurrogate(text.charCodeAt(start - 2));
    bytes += pair ? 4 : bytesOf(unit);
    if (bytes > MAX_PROGRESS_BYTES) break;
    start -= pair ? 2 : 1;
  }
  return text.slice(start);
}

export function boundedToolProgress(text: string, alreadyTruncated = false) {
  const progress = localOutputTail(text);
  return { progress, progressTruncated: alreadyTruncated || progress.length < text.length };
}

export function appendToolProgress(
  tools: readonly ToolRow[],
  event: EventOf<'tool_progress'>,
): readonly ToolRow[] {
  const { text, state } = event;
  if (typeof text !== 'string' && !state) return tools;

  const running = tools.filter((tool) => tool.status === 'running');
  const callId = event.call_id ?? event.id;
  const [firstRunning] = running;
  // Without an id, the output can only be assigned if a single step is running.
  const onlyRunning = running.length === 1 && firstRunning?.name === event.tool ? firstRunning : undefined;
  const target = callId ? running.find((tool) => tool.id === callId) : onlyRunning;
  if (!target) return tools;

  const output =
    typeof text === 'string' &&
    boundedToolProgress((target.progress ?? '') + text, target.progressTruncated === true);
  return tools.map((tool) => (tool === target ? { ...tool, ...output, ...(state && { state }) } : tool));
}
