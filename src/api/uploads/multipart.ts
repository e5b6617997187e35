import { url } from '@/api/request/apiAddress';
import { uploadForm } from '@/platform/files/fileTransfer';
import { type UploadOptions, upload } from './uploadRetries';

/** Sends a form built in memory. A form can be sent only once: every attempt makes its own. */
export const multipart = (
  path: string,
  makeForm: () => FormData,
  options: UploadOptions = {},
): Promise<unknown> =>
  upload(path, 'foreground', options, ({ session: _, ...transfer }) =>
    uploadForm({ url: url(path), form: makeForm(), ...transfer }),
  );
