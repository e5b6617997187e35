import { createHash } from 'node:crypto';
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { refuse } from '../core/http';
import { besideFolder } from './beside';
import { askReader } from './reader';

const unreadable = () => refuse(422, 'This archive can’t be read');

export const archiveListing = (path: string, name: string) =>
  askReader('archive', path, name).catch(unreadable);

export async function unpackedMember(path: string, name: string, member: string): Promise<string> {
  const place = join(besideFolder(path), createHash('sha1').update(member).digest('hex'));
  if (existsSync(place)) return place;
  const isThere = await askReader('member', path, name, member, place).catch(unreadable);
  return isThere ? place : refuse(404, 'No such file');
}
