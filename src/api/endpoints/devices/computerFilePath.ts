import { segment } from '@/api/request/callPaths';

const WORK_FOLDER = '/workspace/';

const leadsAstray = (piece: string) =>
  piece === '' || piece === '.' || piece === '..' || piece.includes('\\') || piece.includes('\0');

/** Fails if the path leads out of the work folder. */
export function computerFilePath(path: string): string {
  const pieces = (path.startsWith(WORK_FOLDER) ? path.slice(WORK_FOLDER.length) : path).split('/');
  if (pieces.some(leadsAstray)) throw new Error('Invalid computer file path');
  return `/computer/files/${pieces.map(segment).join('/')}`;
}
