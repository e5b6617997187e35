import { fileExt } from '@/files/fileTypes';

const DEFAULT_COLOR = '#15151a';

const LABELS: ReadonlyMap<string, string> = new Map([
  ['docx', 'DOC'],
  ['xlsx', 'XLS'],
  ['pptx', 'PPT'],
  ['webm', 'VID'],
  ...['png', 'jpg', 'jpeg', 'webp', 'heic'].map((ext) => [ext, 'IMG'] as const),
]);

export function fileBadge(name: string | null | undefined, color = DEFAULT_COLOR) {
  const ext = fileExt(name ?? '');
  return { label: LABELS.get(ext) ?? (ext.slice(0, 4).toUpperCase() || 'FILE'), color };
}
