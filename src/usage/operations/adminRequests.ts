import { api } from '@/api/api';
import { ApiError } from '@/api/request/apiError';
import { parseUrl } from '@/lib/parseUrl';
import { openAddress } from '@/platform/network/openAddress';
import type { AdminUsageFiles } from './adminFiles';
import type { AdminRequest } from './adminMessages';

const MAX_PENDING = 20;
const OPENABLE_PROTOCOLS = ['http:', 'https:', 'mailto:'];

type Answer = { data: unknown } | { error: { message: string; status: number } };

type RequestsOfPage = {
  ownerId: string;
  files: AdminUsageFiles;
  answer: (id: string, answer: Answer) => void;
};

const asError = (failure: unknown): Answer => ({
  error: {
    message: (failure instanceof Error && failure.message) || 'Request failed',
    status: failure instanceof ApiError ? failure.status : 0,
  },
});

/** Answers requests of the operators' web page, which gets all data through the app. */
export function createAdminRequests({ ownerId, files, answer }: RequestsOfPage) {
  const pending = new Map<string, AbortController>();

  async function openLink(url: unknown) {
    const target = typeof url === 'string' ? parseUrl(url) : null;
    if (!target || !OPENABLE_PROTOCOLS.includes(target.protocol)) throw new ApiError(400, 'Unsupported link');
    await openAddress(target.href);
    return { opened: true };
  }

  async function callApi({ method, path, body, responseType = 'json' }: AdminRequest, signal: AbortSignal) {
    if (typeof path !== 'string') throw new ApiError(400, 'Unsupported administration request');
    if (method === 'POST') return api.adminUsageGrant(path, body, ownerId, signal);
    if (method !== 'GET') throw new ApiError(400, 'Unsupported administration request');
    if (responseType === 'blob') return files.preview(path, signal);
    if (responseType !== 'json') throw new ApiError(400, 'Unsupported response type');
    return api.adminUsageRequest(path, ownerId, signal);
  }

  async function run(request: AdminRequest, signal: AbortSignal): Promise<unknown> {
    if (request.kind === 'admin-usage-link') return openLink(request.url);
    if (request.kind === 'admin-usage-request') return callApi(request, signal);
    const { downloadPath, name } = request;
    if (typeof downloadPath !== 'string') throw new ApiError(400, 'Unsupported download');
    return files.share(downloadPath, name ?? 'conversation', signal);
  }

  return {
    async handle(request: AdminRequest): Promise<void> {
      const { id } = request;
      if (pending.has(id)) return;
      if (pending.size >= MAX_PENDING) {
        return answer(id, { error: { message: 'Too many pending requests', status: 429 } });
      }
      const controller = new AbortController();
      pending.set(id, controller);
      const result = await run(request, controller.signal).then((data): Answer => ({ data }), asError);
      if (controller.signal.aborted) return;
      pending.delete(id);
      answer(id, result);
    },

    cancelAll() {
      for (const controller of pending.values()) controller.abort();
      pending.clear();
    },
  };
}
