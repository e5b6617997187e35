import { acceptedReport, type ReportDraft } from '@/api/records/reports';
import { type CallOptions, post } from '@/api/request/calls';
import { session } from '@/api/session/session';
import { anything } from '@/lib/readers';
import { randomUuid } from '@/platform/system/random';

/** Under which id a report was sent that nobody has confirmed yet. */
const unconfirmed = new Map<string, string>();

/** `target` says what is reported. However often the same report is sent until an answer comes, it is one. */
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
