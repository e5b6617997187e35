import type { EventOf } from './streamEvents';
import type { ToolRow } from './toolRows';

const KEPT_BYTES = 4096;

const isLow = (unit: number) => unit >= 0xdc00 && unit <= 0xdfff;
const isHigh = (unit: number) => unit >= 0xd800 && unit <= 0xdbff;
const bytesOf = (unit: number) => (unit < 0x80 ? 1 : unit < 0x800 ? 2 : 3);

export function localOutputTail(text: string): string {
  let start = text.length;
  let bytes = 0;
  while (start > 0) {
    const unit = text.charCodeAt(start - 1);
    const pair = isLow(unit) && start > 1 && isHigh(text.charCodeAt(start - 2));
    bytes += pair ? 4 : bytesOf(unit);
    if (bytes > KEPT_BYTES) break;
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
  const [only] = running;
  const unnamed = running.length === 1 && only?.name === event.tool ? only : undefined;
  const target = callId ? running.find((tool) => tool.id === callId) : unnamed;
  if (!target) return tools;

  const printed =
    typeof text === 'string' &&
    boundedToolProgress((target.progress ?? '') + text, target.progressTruncated === true);
  return tools.map((tool) => (tool === target ? { ...tool, ...printed, ...(state && { state }) } : tool));
}
