import { acceptedReport, type ReportDraft } from '@/api/records/reports';
import { type CallOptions, post } from '@/api/request/calls';
import { session } from '@/api/session/session';
import { anything } from '@/lib/readers';
import { randomUuid } from '@/platform/system/random';

const unconfirmed = new Map<string, string>();

/** A retry after a lost answer uses the same id, so that the server counts the report once. */
export async function sendReport(
  address: string,
  target: Readonly<Record<string, string | undefined>>,
  draft: ReportDraft,
  opts?: CallOptions,
) {
  const report = { ...target, ...acceptedReport(draft) };
  const what = JSON.stringify([session.getUserId(), address, report]);
  const id = unconfirmed.get(what) ?? randomUuid();
  unconfirmed.set(what, id);
  await post(address, { ...report, client_report_id: id }, anything, opts);
  unconfirmed.delete(what);
}
