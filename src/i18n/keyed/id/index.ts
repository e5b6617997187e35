import { account } from './account';
import { assistants } from './assistants';
import { chat } from './chat';
import { computers } from './computers';
import { credits } from './credits';
import { frame } from './frame';
import { people } from './people';
import { routines } from './routines';
import { settings } from './settings';
import { skills } from './skills';
import { work } from './work';

export const TRANSLATION_ID = {
  ...frame,
  ...account,
  ...people,
  ...chat,
  ...assistants,
  ...routines,
  ...skills,
  ...work,
  ...settings,
  ...computers,
  ...credits,
};
