/*
 * Posts a report for rooms and the community alike; the fields from `validReport` come last, so
 * they win over equal names in the target.
 */
import { type ReportDraft, validReport } from '@/api/records/reports';
import { type CallOptions, post } from '@/api/request/calls';
import { anything } from '@/lib/readers';

export async function sendReport(
  address: string,
  target: Readonly<Record<string, string | undefined>>,
  draft: ReportDraft,
  opts?: CallOptions,
) {
  await post(address, { ...target, ...validReport(draft) }, anything, opts);
}
