import { device, hardware } from './given';

const LATE_MS = 3000;

export async function withTrouble(name: string, act: () => unknown): Promise<unknown> {
  const trouble = device.troubleOf(name);
  if (trouble === 'refused') throw new Error(`${name} was refused`);
  if (trouble === 'never') return new Promise(() => {});
  if (trouble === 'late') await new Promise<void>((resolve) => hardware.setTimeout(resolve, LATE_MS));
  return act();
}
