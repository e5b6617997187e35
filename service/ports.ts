const USUAL = [4810, 4811] as const;

/** The ports of the command-line service: international, then mainland. */
export function servicePorts(): readonly [number, number] {
  const [international = USUAL[0], mainland = USUAL[1]] =
    process.env.DURIV_PORTS?.split(',').map(Number) ?? [];
  return [international, mainland];
}
