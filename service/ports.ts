const USUAL = [4810, 4811] as const;

/** Where the service of the command line listens: the international port, and the mainland one. */
export function servicePorts(): readonly [number, number] {
  const [international = USUAL[0], mainland = USUAL[1]] =
    process.env.DURIV_PORTS?.split(',').map(Number) ?? [];
  return [international, mainland];
}
