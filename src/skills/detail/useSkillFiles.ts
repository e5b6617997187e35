/*
 * Loads the list of a skill's files and keeps which one is open. A link in a file is decoded,
 * resolved against that file's folder, and opened if the list has its target.
 */
import { useQuery } from '@tanstack/react-query';
import { useCallback, useRef, useState } from 'react';
import type { SkillFiles } from '@/api/endpoints/work/skills';
import type { HandleLink } from '@/render/useReplyLinks';
import { skillFilesQuery } from '@/skills/skillQueries';
import { decodedLink, resolveBundled } from './skillLinks';

export const INSTRUCTIONS_FILE = 'SKILL.md';

export type SkillFile = NonNullable<SkillFiles['files']>[number];

export function useSkillFiles(ownerId: string, skillId: string) {
  const list = useQuery(skillFilesQuery(ownerId, skillId));
  const [openFile, setOpenFile] = useState<SkillFile | null>(null);
  const files = useRef<readonly SkillFile[]>([]);
  // Set at each render, so that handlers made earlier search the current list.
  files.current = list.data?.files ?? [];

  const open = useCallback((file: SkillFile) => {
    if (file.text) setOpenFile(file);
  }, []);
  const linkHandlerFor = useCallback(
    (path: string): HandleLink =>
      (link) => {
        const file = resolveBundled(decodedLink(link), path, files.current);
        if (file) open(file);
        // Also true for a listed file without text, although nothing opens then.
        return file !== null;
      },
    [open],
  );
  return { list, openFile, open, close: () => setOpenFile(null), linkHandlerFor };
}

export type SkillFilesView = ReturnType<typeof useSkillFiles>;
