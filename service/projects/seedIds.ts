const COUNT = 9;

export const SEEDED_PROJECTS: readonly string[] = Array.from(
  { length: COUNT },
  (_, index) => `e0000000-0000-4000-8000-00000000000${index + 1}`,
);
