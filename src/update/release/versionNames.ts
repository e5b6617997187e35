/** Compares dotted version names: 1.10 is newer than 1.9. */
export function isNewerVersion(name: string, than: string): boolean {
  const [one, other] = [name, than].map((version) => version.split('.').map(Number));
  // A part such as "0b" becomes NaN, and then the answer is false whichever of the two names holds
  // it.
  if (!one || !other || ![...one, ...other].every((part) => Number.isInteger(part) && part >= 0))
    return false;
  for (let index = 0; index < Math.max(one.length, other.length); index += 1) {
    // A missing part counts as 0, so 1.2 and 1.2.0 are equal.
    const difference = (one[index] ?? 0) - (other[index] ?? 0);
    if (difference !== 0) return difference > 0;
  }
  return false;
}
