/** Fields of phones tell only of their whole text. */
export function keepPastesInSight() {}
