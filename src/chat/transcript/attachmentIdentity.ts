import type { AttachmentBlock } from '@/api/records/attachmentBlock';

type Blocks = readonly AttachmentBlock[];

/** The id of a stored file, which several addresses may contain. */
const STORED_FILE_ID = /db(?::|%3A)([\da-f][\da-f-]{30,40})/i;

const addressesOf = (block: AttachmentBlock) =>
  block.type === 'attachment' ? [block.href, block.file_path] : [block.sandboxPath, block.src];

export const attachmentIdentityKeys = (blocks: Blocks = []): ReadonlySet<string> =>
  new Set(
    blocks
      .flatMap(addressesOf)
      .flatMap((address) => (address ? (STORED_FILE_ID.exec(address)?.[1]?.toLowerCase() ?? address) : [])),
  );

export function sharesAttachmentIdentity(blocks: Blocks | undefined, others: Blocks | undefined): boolean {
  const keys = attachmentIdentityKeys(others);
  return [...attachmentIdentityKeys(blocks)].some((key) => keys.has(key));
}
