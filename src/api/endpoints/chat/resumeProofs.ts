import { crc32Utf16 } from '@/lib/crc32';
import { isRecord } from '@/lib/isRecord';
import { textOf } from '@/lib/readers';

/** The part of a running reply that the client already has. `tools` are the server's own records, in order. */
export type ResumeBase = { text: string; thinking: string; tools: readonly unknown[]; sessionId?: string };

/** Query parameters (lengths and checksums) that tell the server which part of a reply the client already has. */
export type ResumeProof = Readonly<Record<string, string>>;

const MAX_OPEN_STEPS = 32;
const SEPARATOR = '\u0001';
const FINISHED_STATUSES = ['completed', 'error', 'cancelled'];
const OPEN_STEP_KEYS = ['have_tools_n', 'have_tools_x', 'have_tools_open'];

/** A copy, because the reply keeps growing while the request runs, and the answer refers to the older state. */
export const snapshotResumeBase = (base: ResumeBase | null | undefined): ResumeBase | undefined =>
  base ? { ...base, tools: [...base.tools] } : undefined;

const idOf = (tool: unknown) => (isRecord(tool) && typeof tool.id === 'string' && tool.id ? tool.id : null);

/** Identifies a finished tool call whose details the client has; null for all others. */
export function toolSignature(tool: unknown): string | null {
  const id = idOf(tool);
  if (!isRecord(tool) || !id) return null;
  if (tool.detailsOmitted === true || (tool.detailsTruncated === true && tool.detailsDeferred !== true))
    return null;
  const status = tool.status === 'failed' ? 'error' : String(tool.status ?? '');
  if (!FINISHED_STATUSES.includes(status)) return null;
  const offset = Number.isInteger(tool.text_offset) ? String(tool.text_offset) : '';
  return [id, status, offset, tool.input == null ? '0' : '1'].join(SEPARATOR);
}

function leadingSignatures(tools: readonly unknown[]) {
  const signatures: string[] = [];
  for (const tool of tools) {
    const signature = toolSignature(tool);
    if (signature === null) break;
    signatures.push(signature);
  }
  return signatures;
}

/** All tool calls up to the last finished one; `open` holds the positions of those still running. */
export function coveredToolProof(tools: readonly unknown[]): { lines: string[]; open: number[] } {
  const lines: string[] = [];
  const open: number[] = [];
  let end = 0;
  for (const [position, tool] of tools.entries()) {
    const signature = toolSignature(tool);
    if (signature !== null) {
      lines.push(signature);
      end = position + 1;
      continue;
    }
    const id = idOf(tool);
    if (!id || open.length === MAX_OPEN_STEPS) break;
    lines.push(`${id}${SEPARATOR}?`);
    open.push(position);
  }
  return { lines: lines.slice(0, end), open: open.filter((position) => position < end) };
}

export function resumeQuery(base: ResumeBase | null | undefined): ResumeProof {
  if (!base) return {};
  const proof: Record<string, string> = {};
  const addProof = (name: string, content: string) => {
    if (!content) return;
    proof[`have_${name}_len`] = String(content.length);
    proof[`have_${name}_crc`] = crc32Utf16(content);
  };
  addProof('text', base.text);
  addProof('thinking', base.thinking);

  const finished = leadingSignatures(base.tools);
  if (finished.length) {
    proof.have_tools = String(finished.length);
    proof.have_tools_crc = crc32Utf16(finished.join('\n'));
  }
  const { lines, open } = coveredToolProof(base.tools);
  if (open.length && lines.length > finished.length) {
    proof.have_tools_n = String(lines.length);
    proof.have_tools_x = crc32Utf16(lines.join('\n'));
    proof.have_tools_open = open.join(',');
  }
  if (base.sessionId && Object.keys(proof).length) proof.have_session = base.sessionId;
  return proof;
}

/** Leaves out the parameters about running tool calls. Null if there are none, or if no proof would remain. */
export function withoutOpenSteps(proof: ResumeProof): ResumeProof | null {
  if (!('have_tools_n' in proof)) return null;
  const shortened = Object.entries(proof).filter(([key]) => !OPEN_STEP_KEYS.includes(key));
  return shortened.some(([key]) => key !== 'have_session') ? Object.fromEntries(shortened) : null;
}

/**
 * Proofs for several replies, in at most `budget` characters of JSON. As many replies as possible get a short
 * proof; what room is left goes to the parameters about running tool calls. `proven` holds the states to which
 * the proofs refer.
 */
export function packResumeProofs(bases: ReadonlyMap<string, ResumeBase | null | undefined>, budget: number) {
  const proofs: Record<string, ResumeProof> = {};
  const proven = new Map<string, ResumeBase>();
  const sizeOf = (id: string, proof: ResumeProof) =>
    JSON.stringify(id).length + JSON.stringify(proof).length + 2;
  const longer: { id: string; proof: ResumeProof; growth: number }[] = [];
  let total = 2;

  for (const [id, currentBase] of bases) {
    const base = snapshotResumeBase(currentBase);
    const full = resumeQuery(base);
    if (!base || !Object.keys(full).length) continue;
    const short = withoutOpenSteps(full) ?? full;
    const size = sizeOf(id, short);
    if (total + size > budget) break;
    total += size;
    proofs[id] = short;
    proven.set(id, base);
    if (short !== full) longer.push({ id, proof: full, growth: sizeOf(id, full) - size });
  }
  for (const { id, proof, growth } of longer) {
    if (total + growth > budget) continue;
    total += growth;
    proofs[id] = proof;
  }
  return { proofs, proven };
}

/**
 * The server leaves out what the client already has: takes that from `base`, so that callers get the whole
 * reply.
 */
export function applyResumeDelta(state: unknown, base: ResumeBase | null | undefined): unknown {
  if (!isRecord(state)) return state;
  const {
    partial_offset: textOffset,
    thinking_content_offset: contentOffset,
    thinking_summary_offset: summaryOffset,
    tool_calls_offset: toolsOffset,
    tool_calls_open: openTools,
    ...completed
  } = state;
  const offsets = [textOffset, contentOffset, summaryOffset, toolsOffset];
  if (!offsets.some((offset) => typeof offset === 'number')) return state;

  const known = snapshotResumeBase(base) ?? { text: '', thinking: '', tools: [] };
  if (typeof textOffset === 'number') {
    completed.partial_content = known.text.slice(0, textOffset) + textOf(completed.partial_content);
  }
  if (typeof contentOffset === 'number') {
    completed.thinking_content = known.thinking.slice(0, contentOffset) + textOf(completed.thinking_content);
  }
  if (typeof summaryOffset === 'number') {
    completed.thinking_summary = known.thinking.slice(0, summaryOffset) + textOf(completed.thinking_summary);
  }
  if (typeof toolsOffset === 'number') {
    const tools = known.tools.slice(0, toolsOffset);
    for (const entry of Array.isArray(openTools) ? openTools : []) {
      if (!Array.isArray(entry) || entry.length !== 2) continue;
      const [position, tool]: unknown[] = entry;
      if (
        typeof position === 'number' &&
        Number.isInteger(position) &&
        position >= 0 &&
        position < tools.length
      ) {
        tools[position] = tool;
      }
    }
    completed.tool_calls = [...tools, ...(Array.isArray(completed.tool_calls) ? completed.tool_calls : [])];
  }
  return completed;
}
