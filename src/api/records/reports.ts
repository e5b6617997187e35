/*
 * Turns an untyped reason and details into a report that can be sent, or rejects them:
 * `normalizeReportSubmission` answers null, and `validReport` turns that null into an `ApiError`
 * with status 400.
 */
import { ApiError } from '@/api/request/apiError';

export const REPORT_REASON_VALUES = [
  'inappropriate',
  'harassment',
  'fraud',
  'impersonation',
  'other',
] as const;
export const LONGEST_DETAILS = 1000;

export type ReportReason = (typeof REPORT_REASON_VALUES)[number];
export type ReportSubmission = { reason: ReportReason; details?: string };
export type ReportDraft = { reason?: unknown; details?: unknown };

export function normalizeReportSubmission(reason: unknown, details?: unknown): ReportSubmission | null {
  const known = REPORT_REASON_VALUES.find((value) => value === reason);
  const words = details ?? '';
  // The limit counts the text before trimming: 1000 spaces and one letter make 1001, which gives
  // null.
  if (!known || typeof words !== 'string' || words.length > LONGEST_DETAILS) return null;
  const trimmed = words.trim();
  // Blank details leave the key out instead of sending an empty string.
  return trimmed ? { reason: known, details: trimmed } : { reason: known };
}

/** Fails if the server would refuse the report. */
export function validReport({ reason, details }: ReportDraft): ReportSubmission {
  const report = normalizeReportSubmission(reason, details);
  if (!report) throw new ApiError(400, 'Invalid report');
  return report;
}
