import { type ApiContext, refuse } from '../core/http';

export async function uploadedFiles(c: ApiContext, field: string) {
  const form = await c.req.parseBody({ all: true }).catch(() => refuse(400, 'The upload broke off'));
  const files = [form[field]].flat().filter((one) => one instanceof File);
  if (!files.length) return refuse(400, `A file is missing in the field "${field}"`);
  const text = (name: string) => (typeof form[name] === 'string' ? form[name] : '');
  return { files, text };
}
