import { ANNA } from '../account/seededAccounts';
import { DAY, serverTime } from '../core/time';
import { seededFileId } from '../files/state';
import { SEEDED_PROJECTS } from './seedIds';

export type Project = {
  id: string;
  accountId: string;
  name: string;
  description: string;
  instructions: string;
  /** "project": nothing outside it uses its memory. */
  memoryScope: 'default' | 'project';
  pinned: boolean;
  archived: boolean;
  example: boolean;
  createdAt: string;
  updatedAt: string;
  files: { id: string; addedAt: string }[];
};

export type ProjectsState = { projects: Project[] };

const NAMES = [
  'Lisbon',
  'Garden',
  'Boat',
  'Thesis',
  'Flat hunt',
  'Choir',
  'Bicycle',
  'Weather station',
  'Old job',
];

export const seedProjects = (): ProjectsState => ({
  projects: SEEDED_PROJECTS.map((id, index): Project => {
    const at = serverTime(Date.now() - (index + 1) * 3 * DAY);
    return {
      id,
      accountId: ANNA,
      name: NAMES[index] ?? '',
      description: '',
      instructions: index === 0 ? 'Answer in short sentences.' : '',
      memoryScope: 'default',
      pinned: NAMES[index] === 'Weather station',
      archived: NAMES[index] === 'Old job',
      example: false,
      createdAt: at,
      updatedAt: at,
      files: index === 0 ? [{ id: seededFileId(1), addedAt: at }] : [],
    };
  }),
});
