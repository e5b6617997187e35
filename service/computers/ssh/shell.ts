/**
 * Answers a handful of commands from a fixed folder, with nothing remembered between lines.
 */
const FOLDER: Readonly<Record<string, string>> = {
  'berths.csv': 'berth,until\n12,Sunday\n14,Monday',
  'notes.txt': 'Pump the bilge before the storm.',
};

/** A simulated machine: no real command runs. */
export function runCommand(line: string): string {
  // Runs of spaces collapse: 'echo a   b' gives the argument 'a b'.
  const [command = '', ...words] = line.trim().split(/\s+/);
  const argument = words.join(' ');
  switch (command) {
    case '':
      return '';
    case 'echo':
      return argument;
    case 'date':
      return new Date().toUTCString();
    case 'ls':
      return Object.keys(FOLDER).join('  ');
    case 'cat':
      // Keeps inherited names such as toString from counting as files.
      return (Object.hasOwn(FOLDER, argument) && FOLDER[argument]) || `cat: ${argument}: No such file`;
    default:
      return `${command}: command not found`;
  }
}
